// node film/intro.mjs FILE.webm     the film that a new player sees before the title: the friends meet by the lake.
// It is put together from the title's layers and the animals' own animations, a picture at a time.
//   node film/intro.mjs FILE.png 5.2   one picture of it
import {execFile, execFileSync} from 'child_process';
import {createHash} from 'crypto';
import {copyFileSync, existsSync, mkdirSync, mkdtempSync, readFileSync, renameSync, rmSync, writeFileSync} from 'fs';
import {availableParallelism, homedir, tmpdir} from 'os';
import {dirname} from 'path';
import {fileURLToPath} from 'url';
import {promisify} from 'util';

import {pose} from '../figures/preview.mjs';
import {sprites} from '../sprites/Creatures.mjs';

const out = fileURLToPath(new URL('../out/', import.meta.url)),
      music = fileURLToPath(new URL('../../sound/out/title.ogg', import.meta.url));
const RATE = 24, LENGTH = 5, WIDTH = 1600, HEIGHT = 720, LOGO = 2.5, WHITE = LENGTH - .2;

// ---------- time ----------
const clamp = u => Math.max(0, Math.min(1, u)), part = (t, from, to) => clamp((t - from) / (to - from));
const soft = u => u * u * (3 - 2 * u), out3 = u => 1 - (1 - u) ** 3;
const swell = u => u === 0 ? 0 : 1 + 2.1 * (u - 1) ** 3 + 1.1 * (u - 1) ** 2; // a little beyond its size, and back

// ---------- who comes when, from which side, and what each does once there ----------
const STRIDE = 168; // units that a figure of size 1 walks in a second
const FRIENDS = [
  {name: 'Violet', x: 426, y: 578, size: 1.12, arrives: 1.9, then: [['Side_Idle', 1.2], ['Side_Happy']]},
  {name: 'Lily', x: 1174, y: 576, size: -1.12, arrives: 2.2, then: [['Side_Idle', .7], ['Side_Happy']]},
  {
    name: 'Clover',
    x: 578,
    y: 618,
    size: 1.42,
    arrives: 1.2,
    then: [['Side_Hello', 2.2], ['Side_Idle', .3], ['Side_Happy']]
  },
  {name: 'Maple', x: 1014, y: 622, size: -1.42, arrives: 1.5, then: [['Side_Hello', 2.2], ['Side_Happy']]},
];

function figure({name, x, y, size, arrives, then}, t) {
  const speed = STRIDE * Math.abs(size) * 1.9;
  let play = 'Side_Walk', since = t * 1.9;
  if (t >= arrives) {
    since = t - arrives;
    const next = then.findIndex(([, time = 99]) => since < time || (since -= time, false));
    play = then[next][0];
  }
  const place = x - Math.sign(size) * speed * Math.max(0, arrives - t);
  if (place < -300 || place > WIDTH + 300) return '';
  return `<g transform="translate(${place.toFixed(1)} ${y}) scale(${size} ${
      Math.abs(size)})"><ellipse cx="4" cy="1" rx="62" ry="11" fill="#2c1747" opacity=".26"/>${
      pose(name, play, since, t).map(limb).join('')}</g>`;
}
function limb({sprite, at}) {
  const {w, h, pivot: [x, y]} = sprites[sprite];
  return `<image xlink:href="Creatures/${sprite}.png" x="${- w / 2 - x}" y="${- h / 2 - y}" width="${w}" height="${
      h}" transform="matrix(${at.map(n => n.toFixed(4)).join(' ')})"/>`;
}

// ---------- scenery: near layers move further than far ones ----------
const picture = (file, x, y, w, h, more = '') =>
    `<image xlink:href="${file}.png" x="${x - w / 2}" y="${y - h / 2}" width="${w}" height="${h}" ${more}/>`;
const layer = (t, depth, body) => {
  const away = 1 - soft(part(t, 0, 2.6));
  return `<g transform="translate(${(-90 * depth * away).toFixed(1)} ${(260 * depth * away).toFixed(1)})">${body}</g>`;
};

function petals(t) {
  return Array
      .from({length: 34},
          (_, i) => {
            const r = k => {
              const s = Math.sin((i + 1) * k) * 9973;
              return s - Math.floor(s);
            }, begin = LOGO + .1 + r(1.7) * 1.6, age = t - begin;
            if (age < 0) return '';
            const x = 300 + 1000 * r(2.3) + 46 * Math.sin(age * (1.4 + r(3.1)) + i) + 34 * age,
                  y = -30 + age * (150 + 90 * r(4.7)), size = .7 + .7 * r(5.9);
            return `<g transform="translate(${x.toFixed(1)} ${y.toFixed(1)}) rotate(${
                (age * 120 * (r(6.1) - .3) + 360 * r(7.7)).toFixed(1)}) scale(${
                (size * Math.cos(age * 2.6 + i)).toFixed(3)} ${size.toFixed(3)})">${
                picture('ZoneCommon/Petal', 0, 0, 26, 26)}</g>`;
          })
      .join('');
}

function frame(t) {
  const logo = swell(part(t, LOGO, LOGO + .55)), zoom = 1.1 - .1 * soft(part(t, 0, 2.8)),
        white = Math.max(1 - out3(part(t, 0, .6)), soft(part(t, WHITE, LENGTH)));
  return `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="1280" height="720" viewBox="${
      (WIDTH - 1280) / 2} 0 1280 ${HEIGHT}">
<g transform="translate(${WIDTH / 2} ${HEIGHT * .7}) scale(${zoom.toFixed(4)}) translate(${- WIDTH / 2} ${
      - HEIGHT * .7})">
${picture('Title/Title_Lake', 800, 360, 1600, 720)}
${picture('ZoneCommon/Cloud_1', 400 + 9 * t, 110, 330, 143)}${
      picture('ZoneCommon/Cloud_2', 1290 + 13 * t, 90, 264, 108)}
${layer(t, .12, picture('Title/Title_Garden', 800, 410, 1600, 620))}
${layer(t, .3, picture('Title/Title_Lawn', 800, 620, 1600, 200))}
${layer(t, .3, FRIENDS.map(f => figure(f, t)).join(''))}
${
      layer(t, .8,
          picture('ZoneCommon/Leaves', 200, 610, 360, 280) +
              `<g transform="translate(1400 610) scale(-1 1)">${picture('ZoneCommon/Leaves', 0, 0, 360, 280)}</g>`)}
</g>
${
      logo ? `<g transform="translate(800 168) scale(${(.86 * logo).toFixed(4)})">${
                 picture('Title/Logo', 0, 0, 980, 330)}</g>`
           : ''}
${petals(t)}
${white > 0 ? `<path d="M0 0H${WIDTH}V${HEIGHT}H0Z" fill="#fffdf2" opacity="${white.toFixed(3)}"/>` : ''}</svg>`;
}

// ---------- making it ----------
const run = promisify(execFile), env = {
  ...process.env,
  MALLOC_TRIM_THRESHOLD_: '4000000000',
  MALLOC_MMAP_THRESHOLD_: '4000000000'
};
async function draw(svg, png) { // pictures are only found from a drawing that lies above them
  const file = `${out}${process.pid}-${createHash('md5').update(svg).digest('hex')}.svg`;
  writeFileSync(file, svg);
  await run('rsvg-convert', ['--unlimited', file, '-o', png], {env});
  rmSync(file);
}

const encode = (pictures, file) => execFileSync('ffmpeg', [
  '-v', 'error', '-y', '-framerate', `${RATE}`, '-i', `${pictures}/%04d.png`, '-i', music, '-t', `${LENGTH}`, '-af',
  `afade=out:st=${LENGTH - .9}:d=0.9`, '-c:a', 'libvorbis', '-q:a', '5', '-c:v', 'libvpx', '-b:v', '5M', '-crf', '8',
  '-quality', 'good', '-cpu-used', '2', '-threads', '4', '-pix_fmt', 'yuv420p', '-fflags', '+bitexact', '-f', 'webm',
  file
]);

async function film(target) {
  const frames = Array.from({length: Math.round(LENGTH * RATE)}, (_, i) => frame(i / RATE));
  // Films once made are kept by what they show, like the sprites.
  const shown = new Set(frames.join('').match(/(?<=href=")[^"]+/g)), key = createHash('sha256').update(frames.join(''));
  for (const picture of shown) key.update(readFileSync(out + picture));
  const folder = `${process.env.XDG_CACHE_HOME || homedir() + '/.cache'}/petalkin/films/`,
        kept = `${folder}${key.update(readFileSync(music)).digest('hex')}.webm`;
  if (!existsSync(kept)) {
    mkdirSync(folder, {recursive: true});
    const draft = mkdtempSync(`${tmpdir()}/film-`);
    try {
      const todo = frames.map((svg, i) => [svg, `${draft}/${String(i).padStart(4, '0')}.png`]);
      await Promise.all(Array.from({length: availableParallelism()}, async () => {
        while (todo.length) await draw(...todo.shift());
      }));
      encode(draft, `${kept}.${process.pid}`);
      renameSync(`${kept}.${process.pid}`, kept);
    } finally {
      rmSync(draft, {recursive: true});
    }
  }
  mkdirSync(dirname(target), {recursive: true});
  copyFileSync(kept, target);
}

const [file, moment] = process.argv.slice(2);
await (moment ? draw(frame(+moment), file) : film(file));

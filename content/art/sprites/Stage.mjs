// The HUD of a stage: the counter of turns, and the arc of the score that bends over it from lower left to lower right.
// Its friend's stump. And the plants in the lower left corner of its picture, close to the eye; mirrored they fill the right one.
import {at, blur, circ, ell, group, line, linear, num, rich} from '../kit/core.mjs';
import * as S from '../kit/scenery.mjs';
import {cast, leaf, UI} from '../kit/ui.mjs';

const {bloom} = S;

const box = (size, draw) => ({w: size, h: size, draw});
const point = (r, degrees) => {
  const a = degrees * Math.PI / 180;
  return [r * Math.cos(a), -r * Math.sin(a)];
};
const way = (r, from, to) => {
  const [x, y] = point(r, from), [X, Y] = point(r, to);
  return `M${num(x)} ${num(y)}A${r} ${r} 0 0 1 ${num(X)} ${num(Y)}`;
};
const ARC = way(78, 170, 10), R = 60;

// leaves and blossoms hold the lower half, where the arc leaves room
const garland = () => Array
                          .from({length: 19},
                              (_, i) => {
                                const a = 188 + i * 9.2, [x, y] = point(R + 5, a);
                                return leaf(x, y, 90 - a + (i % 2 ? 128 : 52) * (a < 270 ? -1 : 1), 21 + i % 3 * 2,
                                    ['#5da05a', '#7bbb5e', '#4c9158'][i % 3]);
                              })
                          .join('') +
    [
      [214, 11, '#ff9fb4'], [200, 7, '#fff3e4'], [229, 7.5, '#ffd66e'], [326, 11, '#c9a6f5'], [341, 7.5, '#fff3e4'],
      [311, 8, '#ff9fb4']
    ].map(([a, s, c]) => bloom(...point(R + 7, a), s, c, a))
        .join('');

// leaves from the back to the front, then flowers from left to right
const front = ([a, b, c, d], flowers, draw = S.blossom) => S.fern(30, 36, 200, 30, b) + S.fern(104, 58, 190, 14, a) +
    S.bigLeaf(-8, 30, 190, 54, 44, c) + S.bigLeaf(84, 44, 150, 44, 20, d) + S.bigLeaf(206, 46, 120, 34, -22, a) +
    S.bigLeaf(226, 48, 116, 32, 32, c) +
    [[22, -12, 22], [66, 6, 18], [112, -18, 27], [156, 0, 21], [200, -16, 24], [244, 4, 18], [278, 12, 15]]
        .map(([x, y, s], i) => draw(x, y, s, flowers[i % flowers.length], i * 23))
        .join('');
const timed = (draw, time) => () => {
  S.setTime(time);
  const d = draw();
  S.setTime('day');
  return d;
};
const corner = (draw, time = 'day') =>
    ({w: 320, h: 200, scale: .75, draw: timed(() => at(-160, 100, group(draw(), {filter: blur(.8, .1)})), time)});
const stump = time => ({w: 260, h: 90, draw: timed(() => S.stump(0, -14), time)});
const GREEN = ['#2f7562', '#245f55', '#2b6f5c', '#347f62'],
      PARTY = ['#c9a6f5', '#fff3e4', '#ff9fb4', '#ffd66e', '#ffb9c6'];

export const sprites = {
  TurnDial: box(184,
      () => cast(ell(0, 0, R + 4), 5, 9, 6, .3) + garland() + circ(0, 0, R + 2.5, UI.edge) +
          circ(0, 0, R, linear([[0, '#fffef8'], [1, '#f7e6c6']], .2, 0, .8, 1)) +
          line(ell(0, 0, R - 6), UI.gold, 1.6, {opacity: .8})),
  ScoreArc: box(184,
      () => line(ARC, UI.edge, 25) + line(ARC, UI.gold, 21.5) +
          line(ARC, linear([[0, '#b08d6c'], [1, '#d8bd97']]), 18.5) +
          line(way(84, 168, 12), '#6f4f42', 4.5, {opacity: .34})),
  ScoreArcFill: box(184,
      () => line(ARC, rich('#6fb84f', .8), 15.5) +
          line(ARC, linear([[0, '#5fae57'], [.55, '#a6d257'], [1, '#ffd94f']], 0, 0, 1, 0), 12.5) +
          line(way(81.5, 169, 11), '#ffffff', 2.6, {opacity: .6})),
  Stump: stump('day'),
  Stump_Night: stump('night'),
  Front_Normal: corner(() => front(GREEN, PARTY)),
  Front_Night: corner(() => front(GREEN, PARTY), 'night'),
  Front_Hard: corner(
      () => front(['#6a6a3c', '#50603c', '#7a5a3c', '#8a7a44'], ['#ff7f8f', '#fff0e2', '#ffb27a', '#e0526c'], S.rose)),
  Front_VeryHard:
      corner(() => front(['#3a4f66', '#2f3f5c', '#4a4470', '#3f5f6a'], ['#ff8a5a', '#e0609a', '#8f6ad8'], S.rose)),
  Front_Tower: corner(() => S.cloud(60, 6, 2.1, .95) + S.cloud(230, 26, 1.7, .95) +
          [[40, -20, 20, '#fff8ec'], [84, -4, 24, '#c9a6f5'], [128, -16, 18, '#ffd66e'], [236, 0, 18, '#fff8ec']]
              .map(([x, y, s, c], i) => S.blossom(x, y, s, c, i * 23))
              .join('')),
  Front_Occupy: corner(() => front(['#3f8a58', '#2f7556', '#3a8a66', '#5a9a58'], ['#ffd66e', '#ff8a7a', '#fff3e4'])),
  Front_League: corner(() => front(GREEN, ['#ffd66e', '#fff8ec', '#9fb8ff'])),
};

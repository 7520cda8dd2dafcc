// Shared drawing core: colours, paths, shading recipe, shared definitions.
// Everything returns SVG text. Light always comes from the upper left.

// ---------- colour (mixed in OKLab, so shades stay clean) ----------
const lin = v => (v <= .04045 ? v / 12.92 : ((v + .055) / 1.055) ** 2.4);
const gam = v => (v <= .0031308 ? v * 12.92 : 1.055 * v ** (1 / 2.4) - .055);
export const rgb = h => {
  h = h.replace('#', '');
  if (h.length === 3) h = [...h].map(c => c + c).join('');
  return [0, 2, 4].map(i => parseInt(h.slice(i, i + 2), 16) / 255);
};
export const hex = c =>
    '#' + c.map(v => Math.round(Math.min(1, Math.max(0, v)) * 255).toString(16).padStart(2, '0')).join('');
function lab(h) {
  const [r, g, b] = rgb(h).map(lin);
  const l = Math.cbrt(.4122214708 * r + .5363325363 * g + .0514459929 * b),
        m = Math.cbrt(.2119034982 * r + .6806995451 * g + .1073969566 * b),
        s = Math.cbrt(.0883024619 * r + .2817188376 * g + .6299787005 * b);
  return [
    .2104542553 * l + .793617785 * m - .0040720468 * s, 1.9779984951 * l - 2.428592205 * m + .4505937099 * s,
    .0259040371 * l + .7827717662 * m - .808675766 * s
  ];
}
function unlab([L, a, b]) {
  const l = (L + .3963377774 * a + .2158037573 * b) ** 3, m = (L - .1055613458 * a - .0638541728 * b) ** 3,
        s = (L - .0894841775 * a - 1.291485548 * b) ** 3;
  return hex([
    4.0767416621 * l - 3.3077115913 * m + .2309699292 * s, -1.2684380046 * l + 2.6097574011 * m - .3413193965 * s,
    -.0041960863 * l - .7034186147 * m + 1.707614701 * s
  ].map(v => gam(Math.max(0, v))));
}
export const mix = (a, b, t) => {
  const A = lab(a), B = lab(b);
  return unlab(A.map((v, i) => v + (B[i] - v) * t));
};
export const SHADOW = '#2c1747', SUN = '#fff4cf', INK = '#43284f';
export const shade = (c, t) => mix(c, SHADOW, t); // shadows lean to violet
export const tint = (c, t) => mix(c, SUN, t);     // lights lean to warm cream
// deeper and richer, without going grey: darker, hue turned a little towards violet
export const rich = (c, t) => {
  const L = lab(c), k = 1 - t * .52, w = t * (.35 + .65 * Math.max(0, L[0] - .55));
  return unlab([L[0] * k, L[1] * (1 + t * .25) + .045 * w, L[2] * (1 - t * .35) - .035 * w]);
};
// by night: half the light, hues kept but pulled towards violet blue
export const dusk = (c, k = 1) => {
  const [L, a, b] = lab(c);
  return unlab([L * (1 - .44 * k) + .015, a * (1 - .36 * k) + .022 * k, b * (1 - .34 * k) - .068 * k]);
};

// ---------- numbers ----------
export const num = n => String(Math.round(n * 100) / 100);
const f3 = n => String(Math.round(n * 1e3) / 1e3);
export function rng(seed) {
  let s = seed >>> 0 || 1;
  return () => {
    s = (s + 0x6D2B79F5) | 0;
    let t = Math.imul(s ^ (s >>> 15), 1 | s);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296;
  };
}

// ---------- definitions: equal ones are written once ----------
let defs = new Map(), n = 0;
export function reset() {
  defs = new Map();
  n = 0;
}
export function def(body, pre = 'd') { // body holds id="@"
  if (defs.has(body)) return defs.get(body).id;
  const id = pre + (n++).toString(36);
  defs.set(body, {id, text: body.replace('id="@"', `id="${id}"`)});
  return id;
}
const stops = s =>
    s.map(([o, c, a]) => `<stop offset="${o}" stop-color="${c}"${a === undefined ? '' : ` stop-opacity="${a}"`}/>`)
        .join('');
export const linear = (s, x1 = 0, y1 = 0, x2 = 0, y2 = 1, user = '') => `url(#${
    def(`<linearGradient id="@" x1="${num(x1)}" y1="${num(y1)}" x2="${num(x2)}" y2="${num(y2)}"${
            user ? ' gradientUnits="userSpaceOnUse"' : ''}>${stops(s)}</linearGradient>`,
        'g')})`;
export const radial = (s, cx = .5, cy = .5, r = .5, user = '', tr = '') => `url(#${
    def(`<radialGradient id="@" cx="${num(cx)}" cy="${num(cy)}" r="${num(r)}"${
            user ? ' gradientUnits="userSpaceOnUse"'
                 : ''}${tr ? ` gradientTransform="${tr}"` : ''}>${stops(s)}</radialGradient>`,
        'r')})`;
export const blur = (s, m = .5) => `url(#${
    def(`<filter id="@" x="${- m}" y="${- m}" width="${1 + 2 * m}" height="${
            1 + 2 * m}"><feGaussianBlur stdDeviation="${num(s)}"/></filter>`,
        'b')})`;
export const clip = d => `url(#${def(`<clipPath id="@"><path d="${d}"/></clipPath>`, 'c')})`;
// long soft shadow, always to the lower right
export const drop = (dx = 4, dy = 7, s = 4, o = .35, c = SHADOW) => `url(#${
    def(`<filter id="@" x="-.3" y="-.3" width="1.7" height="1.8"><feGaussianBlur in="SourceAlpha" stdDeviation="${
            num(s)}"/><feOffset dx="${num(dx)}" dy="${num(dy)}" result="o"/><feFlood flood-color="${
            c}" flood-opacity="${
            o}"/><feComposite in2="o" operator="in" result="s"/><feMerge><feMergeNode in="s"/><feMergeNode in="SourceGraphic"/></feMerge></filter>`,
        'f')})`;
// paper grain, laid over a shape as a faint multiply
export const grain = (o = .05, fr = .55, seed = 3) => `url(#${
    def(`<filter id="@" x="0" y="0" width="1" height="1" color-interpolation-filters="sRGB"><feTurbulence type="fractalNoise" baseFrequency="${
            fr} ${num(fr * .62)}" numOctaves="2" seed="${
            seed}"/><feColorMatrix values="0 0 0 0 .42  0 0 0 0 .25  0 0 0 0 .2  ${f3(o * 4)} 0 0 0 ${
            f3(-o * 1.6)}"/><feComposite in2="SourceGraphic" operator="in"/></filter>`,
        'n')})`;

export function doc(w, h, body, vb) {
  return `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="${w}" height="${
      h}" viewBox="${vb || `0 0 ${w} ${h}`}">\n<defs>\n${[...defs.values()].map(d => d.text).join('\n')}\n</defs>\n${
      body}\n</svg>\n`;
}

// ---------- groups ----------
export const group = (body, o = {}) =>
    `<g${Object.entries(o).map(([k, v]) => v === undefined || v === '' ? '' : ` ${k}="${v}"`).join('')}>${body}</g>`;
export const at = (x, y, body, s = 1, r = 0, o = {}) => group(body, {
  ...o,
  transform: `translate(${num(x)} ${num(y)})${r ? ` rotate(${num(r)})` : ''}${
      Array.isArray(s) ? ` scale(${num(s[0])} ${num(s[1])})`
          : s !== 1 ? ` scale(${Math.round(s * 1e4) / 1e4})`
                    : ''}`
});
export const shape = (d, fill, o = {}) => `<path d="${d}" fill="${fill}"${
    Object.entries(o).map(([k, v]) => v === undefined || v === '' ? '' : ` ${k}="${v}"`).join('')}/>`;
export const line = (d, c, w, o = {}) =>
    shape(d, 'none', {stroke: c, 'stroke-width': num(w), 'stroke-linecap': 'round', 'stroke-linejoin': 'round', ...o});
export const circ = (x, y, r, fill, o = {}) => shape(ell(x, y, r, r), fill, o);

// ---------- paths (absolute M L C Q Z only, so they can be transformed) ----------
export const ell = (x, y, rx, ry = rx) => {
  const k = .5523;
  return `M${num(x - rx)} ${num(y)}C${num(x - rx)} ${num(y - ry * k)} ${num(x - rx * k)} ${num(y - ry)} ${num(x)} ${
      num(y - ry)}C${num(x + rx * k)} ${num(y - ry)} ${num(x + rx)} ${num(y - ry * k)} ${num(x + rx)} ${num(y)}C${
      num(x + rx)} ${num(y + ry * k)} ${num(x + rx * k)} ${num(y + ry)} ${num(x)} ${num(y + ry)}C${num(x - rx * k)} ${
      num(y + ry)} ${num(x - rx)} ${num(y + ry * k)} ${num(x - rx)} ${num(y)}Z`;
};
export function smooth(pts, closed = true, t = 1) { // Catmull-Rom through points
  const N = pts.length, P = i => closed ? pts[(i + N) % N] : pts[Math.max(0, Math.min(N - 1, i))];
  let d = `M${num(pts[0][0])} ${num(pts[0][1])}`;
  for (let i = 0; i < (closed ? N : N - 1); i++) {
    const a = P(i - 1), b = P(i), c = P(i + 1), e = P(i + 2);
    d += `C${num(b[0] + (c[0] - a[0]) / 6 * t)} ${num(b[1] + (c[1] - a[1]) / 6 * t)} ${
        num(c[0] - (e[0] - b[0]) / 6 * t)} ${num(c[1] - (e[1] - b[1]) / 6 * t)} ${num(c[0])} ${num(c[1])}`;
  }
  return d + (closed ? 'Z' : '');
}
export function mapPoints(d, fn) { // map every point of a path
  return d.replace(/([MLCQZ])([^MLCQZ]*)/g, (_, c, a) => {
    const v = (a.match(/-?[\d.]+(?:e-?\d+)?/g) || []).map(Number);
    let o = [];
    for (let i = 0; i < v.length; i += 2) o.push(fn(v[i], v[i + 1]).map(num).join(' '));
    return c + o.join(' ');
  });
}
export const rot = (d, a, cx = 0, cy = 0) => {
  const r = a * Math.PI / 180, C = Math.cos(r), S = Math.sin(r);
  return mapPoints(d, (x, y) => [cx + (x - cx) * C - (y - cy) * S, cy + (x - cx) * S + (y - cy) * C]);
};
export const move = (d, dx, dy, s = 1, sy = s) => mapPoints(d, (x, y) => [x * s + dx, y * sy + dy]);
export const flip = d => mapPoints(d, (x, y) => [-x, y]);
// rounded box whose sides swell a little, like cut paper
export function soft(x, y, w, h, r, b = 2) {
  r = Math.min(r, w / 2, h / 2);
  const k = r * .42, X = x + w, Y = y + h, mx = x + w / 2, my = y + h / 2;
  return `M${num(x + r)} ${num(y)}Q${num(mx)} ${num(y - b)} ${num(X - r)} ${num(y)}C${num(X - k)} ${num(y + b * .1)} ${
      num(X)} ${num(y + k)} ${num(X)} ${num(y + r)}Q${num(X + b)} ${num(my)} ${num(X)} ${num(Y - r)}C${num(X)} ${
      num(Y - k)} ${num(X - k)} ${num(Y)} ${num(X - r)} ${num(Y)}Q${num(mx)} ${num(Y + b)} ${num(x + r)} ${num(Y)}C${
      num(x + k)} ${num(Y)} ${num(x)} ${num(Y - k)} ${num(x)} ${num(Y - r)}Q${num(x - b)} ${num(my)} ${num(x)} ${
      num(y + r)}C${num(x)} ${num(y + k)} ${num(x + k)} ${num(y)} ${num(x + r)} ${num(y)}Z`;
}
export const star = (x, y, R, r = R * .5, k = 5, a0 = -90, rd = .35) => { // star with rounded tips
  const pt = [];
  for (let i = 0; i < k * 2; i++) {
    const a = (a0 + i * 180 / k) * Math.PI / 180, q = i % 2 ? r : R;
    pt.push([x + Math.cos(a) * q, y + Math.sin(a) * q]);
  }
  return roundPoly(pt, i => i % 2 ? R * rd * .35 : R * rd);
};
export function roundPoly(pt, rad) {
  const N = pt.length;
  let d = '';
  pt.forEach((c, i) => {
    const a = pt[(i - 1 + N) % N], b = pt[(i + 1) % N], r = typeof rad === 'function' ? rad(i) : rad;
    const la = Math.hypot(a[0] - c[0], a[1] - c[1]), lb = Math.hypot(b[0] - c[0], b[1] - c[1]),
          ra = Math.min(r, la / 2), rb = Math.min(r, lb / 2);
    d += `${i ? 'L' : 'M'}${num(c[0] + (a[0] - c[0]) / la * ra)} ${num(c[1] + (a[1] - c[1]) / la * ra)}Q${num(c[0])} ${
        num(c[1])} ${num(c[0] + (b[0] - c[0]) / lb * rb)} ${num(c[1] + (b[1] - c[1]) / lb * rb)}`;
  });
  return d + 'Z';
}

// ---------- the house shading recipe ----------
// A soft solid body: warm light on the upper left edge, violet shade on the lower right,
// an edge line of the body's own hue. w = size of the soft bands.
export function vol(d, base, o = {}) {
  const {
    w = 8,
    hi = .5,
    lo = .5,
    edge = 2,
    edgeC = mix(rich(base, .95), SHADOW, .2),
    g1 = tint(base, .22),
    g2 = rich(base, .16),
    over = '',
    top = '',
    rim = 0,
    loC = rich(base, .62)
  } = o,
 ox = w * .45, oy = w * .6;
  const cp = clip(d), bl = blur(w * .42, .4);
  return (edge ? line(d, edgeC, edge * 2) : '') + shape(d, linear([[0, g1], [.5, base], [1, g2]], .15, 0, .8, 1)) +
      group(over +
              (hi ? line(d, tint(base, .8), w, {transform: `translate(${num(ox)} ${num(oy)})`, opacity: hi, filter: bl})
                  : '') +
              (lo ? line(d, loC, w * 1.2, {transform: `translate(${num(-ox)} ${num(-oy)})`, opacity: lo, filter: bl})
                  : '') +
              (rim ? line(d, tint(base, .6), rim, {opacity: .55}) : '') + top,
          {'clip-path': cp});
}

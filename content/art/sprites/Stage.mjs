// The HUD of a stage: the counter of turns, and the arc of the score that bends over it from lower left to lower right.
import { p, line, lg, rg, ell, circ, rich, tint, f, g, clip, blur } from '../kit/core.mjs';
import { UI, cast, leaf } from '../kit/ui.mjs';
import { bloom } from '../kit/scenery.mjs';

const box = (size, draw) => ({ w: size, h: size, draw });
const point = (r, degrees) => { const a = degrees * Math.PI / 180; return [r * Math.cos(a), -r * Math.sin(a)]; };
const way = (r, from, to) => { const [x, y] = point(r, from), [X, Y] = point(r, to); return `M${f(x)} ${f(y)}A${r} ${r} 0 0 1 ${f(X)} ${f(Y)}`; };
const ARC = way(78, 170, 10), R = 60;

// leaves and blossoms hold the lower half, where the arc leaves room
const garland = () => Array.from({ length: 19 }, (_, i) => { const a = 188 + i * 9.2, [x, y] = point(R + 5, a); return leaf(x, y, 90 - a + (i % 2 ? 128 : 52) * (a < 270 ? -1 : 1), 21 + i % 3 * 2, ['#5da05a', '#7bbb5e', '#4c9158'][i % 3]); }).join('') +
  [[214, 11, '#ff9fb4'], [200, 7, '#fff3e4'], [229, 7.5, '#ffd66e'], [326, 11, '#c9a6f5'], [341, 7.5, '#fff3e4'], [311, 8, '#ff9fb4']].map(([a, s, c]) => bloom(...point(R + 7, a), s, c, a)).join('');

export const sprites = {
  TurnDial: box(184, () => cast(ell(0, 0, R + 4), 5, 9, 6, .3) + garland() + circ(0, 0, R + 2.5, UI.edge) + circ(0, 0, R, lg([[0, '#fffef8'], [1, '#f7e6c6']], .2, 0, .8, 1)) + line(ell(0, 0, R - 6), UI.gold, 1.6, { opacity: .8 })),
  ScoreArc: box(184, () => line(ARC, UI.edge, 23) + line(ARC, lg([[0, '#c9ad8c'], [1, '#ead8b8']]), 18.5) + line(way(83.5, 168, 12), '#8f6f58', 4, { opacity: .28 })),
  ScoreArcFill: box(184, () => line(ARC, rich('#6fb84f', .8), 15.5) + line(ARC, lg([[0, '#5fae57'], [.55, '#a6d257'], [1, '#ffd94f']], 0, 0, 1, 0), 12.5) + line(way(81.5, 169, 11), '#ffffff', 2.6, { opacity: .6 })),
};

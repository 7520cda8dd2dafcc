// The subject of a screen, shown large: a finer outline than on icons, and what only fits at this size.
import {circ, clip, ell, group, line, linear, radial, shape, soft, star} from '../kit/core.mjs';
import {box, COLORS, glaze, GRADE, leaf, rod, sub} from '../kit/icons.mjs';
import {shine} from '../kit/jewel.mjs';
import {bloom} from '../kit/scenery.mjs';

const chest = (level, open) => ({w: 220, h: 220, scale: .9, draw: () => sub(0, 0, 2, () => box(level, open))});
const chests = name => Object.fromEntries(GRADE.map((_, i) => [`Box_${i + 1}_${name}`, chest(i + 1, name === 'Open')]));

// The wish lamp: a ring, a roof with a garland, a flame behind four panes, and a foot.
const GLASS = 'M-50 -38L50 -38C58 0 58 40 46 70L-46 70C-58 40 -58 0 -50 -38Z';
const flame = (y, s, c) => shape(`M0 ${y - 34 * s}C${20 * s} ${y - 8 * s} ${19 * s} ${y + 16 * s} 0 ${y + 18 * s}C${
                                     - 19 * s} ${y + 16 * s} ${- 20 * s} ${y - 8 * s} 0 ${y - 34 * s}Z`,
    c);
const lamp = () => rod('M-17 -108C-26 -140 26 -140 17 -108', 'gold', 5) +
    shape(GLASS, linear([[0, '#ffb53c'], [.5, '#ffdc74'], [1, '#ff9e3a']])) +
    group(circ(0, 20, 66, radial([[0, '#fffde6'], [.45, '#fff0a4', .9], [1, '#ffcf50', 0]])),
        {'clip-path': clip(GLASS)}) +
    glaze(soft(-17, 38, 34, 36, 6, 0), 'cream', {w: 6}) + flame(12, 1.3, '#ff9a2c') + flame(17, .95, '#ffe27a') +
    flame(22, .55, '#fffef0') +
    shape('M-45 -30L-31 -30C-38 4 -38 34 -32 62L-40 62C-50 34 -50 0 -45 -30Z', '#fffdf0', {opacity: .6}) +
    [-1, 1].map(s => rod(`M${s * 51} -38C${s * 60} 0 ${s * 60} 40 ${s * 47} 70`, 'violet', 5)).join('') +
    glaze(
        'M-53 66L53 66C60 68 62 76 58 82L66 96C68 104 62 108 54 108L-54 108C-62 108 -68 104 -66 96L-58 82C-62 76 -60 68 -53 66Z',
        'violet', {w: 11, over: line('M-60 84L60 84', COLORS.gold.bright, 4)}) +
    glaze(soft(-13, -114, 26, 18, 6, 0), 'gold', {w: 5}) +
    glaze(
        'M-16 -98L16 -98C22 -80 52 -66 72 -46C78 -36 70 -30 60 -30L-60 -30C-70 -30 -78 -36 -72 -46C-52 -66 -22 -80 -16 -98Z',
        'violet', {
          w: 13,
          over:
              line('M-8 -98C-12 -74 -26 -54 -32 -28M8 -98C12 -74 26 -54 32 -28', COLORS.violet.deep, 2.4, {opacity: .5})
        }) +
    shine(-30, -62, 5, 13, 50, .7) +
    [[-58, -32, -118, 20], [-30, -26, 150, 18], [-6, -26, -148, 18], [26, -26, 148, 18], [58, -32, 118, 20]]
        .map(([x, y, a, L]) => leaf(x, y, a, L, 'green', .44))
        .join('') +
    [[-46, -31, 10, '#fff3e4'], [-19, -27, 12, '#ff9fb4'], [11, -27, 9, '#ffd66e'], [38, -29, 12, '#e2c2ff']]
        .map(([x, y, s, c], i) => bloom(x, y, s, c, i * 20))
        .join('');

// where a star is missing: pressed into the paper
const HOLE = {
  deep: '#b79c86',
  base: '#ddcbb2',
  bright: '#eadcc6',
  glow: '#f8efdf'
};

export const sprites = {
  WishLamp: {w: 180, h: 290, draw: lamp},
  Star: {
    w: 180,
    h: 180,
    scale: .8,
    draw: () => glaze(star(0, 4, 76, 40, 5, -90, .3), 'gold', {w: 15}) + shine(-21, -20, 6, 16, 22)
  },
  StarOff: {w: 180, h: 180, scale: .8, draw: () => glaze(star(0, 4, 76, 40, 5, -90, .3), HOLE, {w: 15})},
  ...chests('Closed'),
  ...chests('Open'),
};

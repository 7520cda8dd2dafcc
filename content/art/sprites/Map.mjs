// The map of all places: garden paper that was folded often, and the sandy lane that leads from place to place.
import {clip, group, line, linear, mix, rich, shape, soft, tint} from '../kit/core.mjs';
import {cast} from '../kit/ui.mjs';

import {fixed, piece} from './Ui.mjs';

const DAY = {
  light: '#fffaee',
  deep: '#ecd6ae',
  edge: '#a97c58',
  ink: '#c89a5c'
};
const NIGHT = {
  light: '#5b57a0',
  deep: '#3a3776',
  edge: '#1f1a4c',
  ink: '#b9a6f0'
};

// Its light changes only in the middle, so that the corners stay alike when it is stretched.
const paper = ({light, deep, edge, ink}) => piece(140, 140, 60, 30, (x, y, w, h) => {
  const d = soft(x, y, w, h, 16, 4), frame = inset => soft(x + inset, y + inset, w - 2 * inset, h - 2 * inset, 12, 3);
  return cast(d, 7, 12, 8, .34) + line(d, edge, 5) +
      shape(d, linear([[0, light], [.4, mix(light, deep, .12)], [.6, mix(light, deep, .8)], [1, deep]])) +
      line(frame(10), ink, 1.8, {opacity: .8}) + line(frame(15), ink, 1.2, {opacity: .5});
});

// A fold stands upright between two places: shade on its left, light on its right.
const fold = (shade, light) => fixed(32, 40,
    () => shape('M-16 -20H0V20H-16Z', linear([[0, '#43284f', 0], [1, '#43284f', shade]], 0, 0, 1, 0)) +
        (light ? shape('M0 -20H16V20H0Z', linear([[0, '#ffffff', light], [1, '#ffffff', 0]], 0, 0, 1, 0)) : ''));

const lane = (c, edge, height = 30) => piece(50, height, [height / 2 + 2, height / 2 - 1], 5, (x, y, w, h) => {
  const d = soft(x, y, w, h, h / 2, 0);
  return line(d, edge, 4) + shape(d, linear([[0, rich(c, .12)], [.35, c], [1, tint(c, .18)]])) +
      group(line(d, rich(c, .4), 5, {transform: 'translate(0 3)', opacity: .45}), {'clip-path': clip(d)});
});

export const sprites = {
  Paper: paper(DAY),
  Paper_Night: paper(NIGHT),
  Fold: fold(.1, .25),
  Fold_Night: fold(.16, 0),
  Path: lane('#e6c48e', '#9a6f42'),
  Path_Night: lane('#7f78c8', '#2a2560'),
  Path_Done: lane('#f2856f', '#b5483f', 22),
};

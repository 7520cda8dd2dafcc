// The program's own picture on a desktop: Maple looks out of a round window. It must be known at 32 pixels.
import {frame} from './figures/preview.mjs';
import {circ, clip, doc, group, line, linear, reset} from './kit/core.mjs';

const R = 57, Y = 5, EDGE = '#1f5f5a', rim = `M${R} ${Y}A${R} ${R} 0 0 1 ${- R} ${Y}`;

export function icon() {
  reset();
  const maple = frame('Maple', 'Portrait', 0, 0, part => !/shadow|aura|mote|tail/.test(part));
  return doc(256, 256,
      circ(0, Y, R, linear([[0, '#d6efc0'], [1, '#4fa58f']]), {stroke: EDGE, 'stroke-width': 3}) +
          group(group(maple, {transform: 'translate(0 88) scale(.71)'}),
              {'clip-path': clip(`${rim}L-64 ${Y}L-64 -64L64 -64L64 ${Y}Z`)}) + // the ears stand out above
          line(rim, EDGE, 3),
      '-64 -64 128 128');
}

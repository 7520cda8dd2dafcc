// The first picture of each start is made of this alone: a page of its own is there at once.
import {sprites as ui} from './Ui.mjs';

export const sprites = {
  White: ui.White
};

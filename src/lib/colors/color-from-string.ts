import chroma from 'chroma-js/light';
import { isPresent, type Maybe } from '../values/presence';

const COLOR_OF_BLANK = '#661100';

/** Returns a colour for a text. The same text always gets the same colour, on every device. */
export function colorFromString(text: Maybe<string>): string {
  // The hash can be negative, and so can the hue.
  return isPresent(text) ? chroma.hsl((hashOf(text) + 360) % 360, 0.65, 0.5).hex() : COLOR_OF_BLANK;
}

function hashOf(text: string): number {
  let hash = 0;
  for (let index = 0; index < text.length; index++) hash = text.charCodeAt(index) + ((hash << 5) - hash);
  return hash % 360;
}

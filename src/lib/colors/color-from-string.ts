import chroma from 'chroma-js/light';
import { isPresent, type Maybe } from '../values/presence';

interface ColorOptions {
  /** In percent, like the lightness. */
  saturation?: number;
  lightness?: number;
  /** Returns "#2d3dd2" instead of "hsl(234, 65%, 50%)". */
  hex?: boolean;
}

const COLOR_OF_BLANK = { hue: 10, saturation: 100, lightness: 20 };

/** Returns a colour for a text. The same text always gets the same colour, on every device. */
export function colorFromString(text: Maybe<string>, options: ColorOptions = {}): string {
  const { saturation = 65, lightness = 50, hex = false } = options;
  const color = isPresent(text) ? { hue: hashOf(text) % 360, saturation, lightness } : COLOR_OF_BLANK;

  return hex ? toHex(color) : `hsl(${color.hue}, ${color.saturation}%, ${color.lightness}%)`;
}

function hashOf(text: string): number {
  let hash = 0;
  for (let index = 0; index < text.length; index++) hash = text.charCodeAt(index) + ((hash << 5) - hash);
  return hash;
}

function toHex({ hue, saturation, lightness }: typeof COLOR_OF_BLANK): string {
  // The hash can be negative, and so can the hue.
  return chroma.hsl((hue + 360) % 360, saturation / 100, lightness / 100).hex();
}

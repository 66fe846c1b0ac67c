import { firstWord } from '@lib/text/words';
import { lookUp } from '@lib/values/objects';
import type { Maybe } from '@lib/values/presence';

const ASPHALT = '#2A2C2C';
const AGGREGATE = '#DAAA5B';

const MATERIAL_COLORS = {
  'Asphalt Cement': '#4f5353',
  Cement: '#9ba0a0',
  Cementitious: '#9ba0a0',
  Concrete: '#747a7a',
  Millings: '#8A4328',
  None: '#FFFFFF',
};

/** Returns a CSS colour that looks roughly like the material. */
export function materialTypeColor(name: Maybe<string>): string {
  return lookUp(MATERIAL_COLORS, name) ?? (firstWord(name) === 'Asphalt' ? ASPHALT : AGGREGATE);
}

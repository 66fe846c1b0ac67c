import type { Maybe } from '../values/presence';

export interface NamedColor {
  label: string;
  value: string;
  /** Users cannot choose this colour any more. Records that have it still show it. */
  isArchived?: boolean;
}

export const HEX_PATTERN = /^#([\da-f]{3}|[\da-f]{6})$/i;

/** The colours that users can give to plans and crews. Records contain these exact texts, including capitals. */
export const NAMED_COLORS: readonly NamedColor[] = [
  { label: 'red', value: '#ef4444' },
  { label: 'orange', value: '#FF8C00' },
  { label: 'yellow', value: '#eab308' },
  { label: 'gold', value: '#FFD700', isArchived: true },
  { label: 'brown (archived)', value: '#A52A2A', isArchived: true },
  { label: 'Brown', value: '#764C26' },
  { label: 'lime', value: '#84cc16' },
  { label: 'green', value: '#16a34a' },
  { label: 'cyan', value: '#06b6d4' },
  { label: 'pink', value: '#FF1493' },
  { label: 'purple', value: '#800080' },
  { label: 'violet', value: '#7c3aed' },
  { label: 'blue', value: '#1d4ed8' },
  { label: 'navy', value: '#282164' },
  { label: 'grey', value: '#475569' },
  { label: 'grey (archived)', value: '#C0C0C0', isArchived: true },
  { label: 'blue (archived)', value: '#0000FF', isArchived: true },
  { label: 'green (archived)', value: '#008000', isArchived: true },
  { label: 'red (archived)', value: '#FF0000', isArchived: true },
  { label: 'turquoise', value: '#40E0D0' },
  { label: 'magenta', value: '#FF00FF' },
  { label: 'indigo', value: '#4B0082' },
  { label: 'olive', value: '#808000' },
  { label: 'maroon', value: '#800000' },
];

export function colorLabel(value: Maybe<string>): string {
  return NAMED_COLORS.find((color) => color.value === value)?.label ?? 'custom';
}

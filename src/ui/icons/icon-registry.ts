import { type ConceptName, CONCEPTS } from './concepts';
import { type GlyphName, GLYPHS } from './glyphs';

export type IconName = ConceptName | GlyphName;

function isConcept(name: string): name is ConceptName {
  return Object.hasOwn(CONCEPTS, name);
}

function isGlyph(name: string): name is GlyphName {
  return Object.hasOwn(GLYPHS, name);
}

/** Returns the icon of a concept or a record type. The name of an icon is returned unchanged. */
export function iconNameFor(name: IconName): GlyphName;
export function iconNameFor(name: string): GlyphName | undefined;
export function iconNameFor(name: string): GlyphName | undefined {
  if (isConcept(name)) return CONCEPTS[name].icon;

  return isGlyph(name) ? name : undefined;
}

/** Returns the meaning of an icon in words. If several concepts share the icon, it has none. */
export function labelForIcon(name: IconName): string | undefined {
  if (isConcept(name)) return CONCEPTS[name].label;

  const meanings = Object.values(CONCEPTS).filter(({ icon }) => icon === name);

  return meanings.length === 1 ? meanings[0]?.label : undefined;
}

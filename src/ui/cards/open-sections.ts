/** Returns the key of a section for addresses: "Equipment Requirements" is "equipment_requirements_section". */
export function sectionKey(name: string): string {
  return `${name.toLowerCase().replaceAll(/-|\s+/g, '_')}_section`;
}

/** Splits the text that holds the keys of the open sections, in the order in which the user opened them. */
export function keysOf(openSections: string): string[] {
  return openSections.split(',').filter(Boolean);
}

export function withSection(openSections: string, key: string, isOpen: boolean): string {
  const keys = keysOf(openSections);

  return (isOpen ? [...new Set([...keys, key])] : keys.filter((other) => other !== key)).join(',');
}

export function withAllToggled(openSections: string, allSections: readonly string[]): string {
  if (allSections.length === 0) return openSections;

  const all = allSections.join(',');

  return openSections === all ? '' : all;
}

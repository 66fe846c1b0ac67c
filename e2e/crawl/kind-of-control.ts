import { HOSTILE_START } from './make-texts-hostile';

const MOST_WORDS = 12;

/**
 * The like buttons of all rows are of one kind: "Edit Elm Street" is "Edit job-sites", and "2 shifts" is "shifts".
 * It takes the accessible name, and the type of the record that each hostile text belongs to.
 */
export function kindOfControl(name: string, typesByText: ReadonlyMap<string, string>): string {
  const [start = '', ...hostile] = name.split(HOSTILE_START);
  const words = start.trim().split(/\s+/);
  if (hostile.length === 0) return withoutFigures(words.slice(0, MOST_WORDS));

  for (const index of words.keys()) {
    const type = typesByText.get(words.slice(index).join(' '));
    if (type) return withoutFigures([...words.slice(0, index), type]);
  }
  return withoutFigures(words.slice(0, 1));
}

function withoutFigures(words: readonly string[]): string {
  return words
    .join(' ')
    .replaceAll(/[\d\s]+/g, ' ')
    .trim();
}

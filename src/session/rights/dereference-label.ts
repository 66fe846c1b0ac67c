import type { RightLabel } from './rights-labels';

/** The words for a right, with every "@" followed. Blank when there are none. */
export function dereferenceLabel(right: string, labelsFor: Readonly<Record<string, RightLabel>>): string {
  // Each right is followed once, so labels that point at one another end blank.
  const { [right]: label = '', ...others } = labelsFor;

  const wordsOf = (part: RightLabel): string => {
    if (typeof part !== 'string') return part.map(wordsOf).filter(Boolean).join(' or ');
    return part.startsWith('@') ? dereferenceLabel(part.slice(1), others) : part;
  };

  return wordsOf(label);
}

import type { RightLabel } from './rights-labels';

/** Returns the words for a right. "@" names are replaced by the words of that right. Returns an empty text if there are none. */
export function dereferenceLabel(right: string, labelsFor: Readonly<Record<string, RightLabel>>): string {
  // Each right is replaced only once, so labels that refer to each other end in an empty text instead of a loop.
  const { [right]: label = '', ...others } = labelsFor;

  const wordsOf = (part: RightLabel): string => {
    if (typeof part !== 'string') return part.map(wordsOf).filter(Boolean).join(' or ');
    return part.startsWith('@') ? dereferenceLabel(part.slice(1), others) : part;
  };

  return wordsOf(label);
}

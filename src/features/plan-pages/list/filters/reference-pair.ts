export interface ReferencePair {
  key: string;
  value: string;
}

/** Returns the pair as the address stores it: "key,value". If one of the two is missing, the text is empty. */
export function referenceText({ key, value }: ReferencePair): string {
  return key.trim() && value.trim() ? `${key.trim()},${value.trim()}` : '';
}

export function referencePairOf(text: string): ReferencePair | undefined {
  const [key, ...rest] = text.split(',');
  const value = rest.join(',');

  return key && value ? { key, value } : undefined;
}

export interface ReferencePair {
  key: string;
  value: string;
}

/** In the address a pair is "key,value". Half a pair is none. */
export function referenceText({ key, value }: ReferencePair): string {
  return key.trim() && value.trim() ? `${key.trim()},${value.trim()}` : '';
}

export function referencePairOf(text: string): ReferencePair | undefined {
  const [key, ...rest] = text.split(',');
  const value = rest.join(',');

  return key && value ? { key, value } : undefined;
}

/** What a vehicle number of a report becomes. Undefined when the pattern does not match; throws when it is malformed. */
export function normalizedVehicle(
  { pattern, normalization }: { pattern: string; normalization: string },
  input: string,
): string | undefined {
  const match = new RegExp(pattern).exec(input);
  return match ? input.replace(new RegExp(pattern), normalization) : undefined;
}

export function patternProblem(pattern: string): string | undefined {
  try {
    RegExp(pattern);
    return undefined;
  } catch {
    return 'This pattern cannot be applied: check its brackets and its last character';
  }
}

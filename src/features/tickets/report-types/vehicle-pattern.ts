import { RE2JS } from 're2js';

interface VehiclePattern {
  pattern: string;
  /** The replacement for a match: "T$1". */
  normalization: string;
}

/**
 * Applies a pattern to a vehicle number of a report. Returns no `vehicle` if the pattern does not match. Users type these
 * patterns. The browser's own engine could take years for some of them, such as `(\w+\s?)+$`, so this uses RE2.
 */
export function applyPattern(
  { pattern, normalization }: VehiclePattern,
  input: string,
): { vehicle?: string; problem?: string } {
  const problem = patternProblem(pattern);
  if (problem) return { problem };

  try {
    const matcher = RE2JS.compile(pattern).matcher(input);
    return { vehicle: matcher.find() ? matcher.replaceFirst(normalization, true) : undefined };
  } catch {
    return { problem: 'This pattern can be saved, but not be tried here' };
  }
}

export function patternProblem(pattern: string): string | undefined {
  try {
    RegExp(pattern);
    return undefined;
  } catch {
    return 'This pattern cannot be applied: check its brackets and its last character';
  }
}

import { RE2JS } from 're2js';

interface VehiclePattern {
  pattern: string;
  /** What a match becomes: "T$1". */
  normalization: string;
}

/**
 * What a vehicle number of a report becomes. No `vehicle` when the pattern does not match.
 *
 * Colleagues have saved these patterns, and the browser takes years over some of them, such as `(\w+\s?)+$`.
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

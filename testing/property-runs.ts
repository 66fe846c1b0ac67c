/** Options for `fc.assert`: the same sequences on every check. `PROPERTY_RUNS=5000` explores new ones. */
export const PROPERTY_RUNS = process.env.PROPERTY_RUNS
  ? { numRuns: Number(process.env.PROPERTY_RUNS) }
  : { numRuns: 60, seed: 1 };

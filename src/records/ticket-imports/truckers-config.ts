import type { Transform } from '@core/store/transforms';
import type { Numeric } from '@lib/numbers/parse-number';
import type { Maybe } from '@lib/values/presence';

export interface VehiclesPattern {
  readonly name: string;
  readonly pattern: string;
  readonly normalization: string;
  /** Examples for the pattern: a vehicle number in a report, and how it should look afterwards. */
  readonly examples: readonly { input: string; output: string }[];
}

export interface TruckerConfig {
  /** The id of the trucker. */
  readonly id: Numeric;
  readonly companyName?: string;
  readonly vehiclesPatterns: readonly VehiclesPattern[];
}

interface WirePattern extends Omit<VehiclesPattern, 'examples'> {
  examples?: Maybe<string[]>;
  formatted_examples?: Maybe<string[]>;
}

interface WireConfig {
  id: Numeric;
  company_name?: string;
  vehicles_patterns?: Maybe<WirePattern[]>;
}

export const asTruckersConfig: Transform<readonly TruckerConfig[]> = {
  deserialize: (wire) =>
    ((wire ?? []) as WireConfig[]).map((config) => ({
      id: config.id,
      companyName: config.company_name,
      vehiclesPatterns: (config.vehicles_patterns ?? []).map(readPattern),
    })),

  serialize: (configs) =>
    configs.map(({ id, vehiclesPatterns }) => ({
      id,
      vehicles_patterns: vehiclesPatterns.map(writePattern),
    })),
};

function readPattern({ name, pattern, normalization, ...wire }: WirePattern): VehiclesPattern {
  const examples = (wire.examples ?? []).map((input, index) => ({
    input,
    output: wire.formatted_examples?.[index] ?? '',
  }));

  return { name, pattern, normalization, examples };
}

function writePattern({ name, pattern, normalization, examples }: VehiclesPattern): WirePattern {
  return {
    name,
    pattern,
    normalization,
    examples: examples.map(({ input }) => input),
    formatted_examples: examples.map(({ output }) => output),
  };
}

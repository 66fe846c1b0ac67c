export interface StartOption {
  label: string;
  /** The label of the unit that the rate prices. */
  unit: string;
  name: string;
  pricePerUnit?: number;
  /** Whether trailer classifications are a field of the rate, rather than a criterion of its scope. */
  hasTrailerField: boolean;
  /** The units that are usually priced along with it. */
  furtherUnits: readonly string[];
}

export const START_OPTIONS: readonly StartOption[] = [
  {
    label: 'By the hour',
    unit: 'Transportation / Hour',
    name: 'Hourly',
    hasTrailerField: true,
    furtherUnits: [
      'Transportation / Overtime Hour',
      'Transportation / Premium Hour',
      'Transportation / Held Hour',
      'Transportation / Travel Hour',
    ],
  },
  {
    label: 'By the ton',
    unit: 'Transportation / Ton',
    name: 'By the ton',
    hasTrailerField: false,
    furtherUnits: ['Transportation / Held Hour', 'Transportation / Fuel Surcharge Load'],
  },
  {
    label: 'At cost',
    unit: 'Transportation / Cost',
    name: 'At cost',
    // The rate's quantity is an amount of money, which a price of 1 passes on unchanged.
    pricePerUnit: 1,
    hasTrailerField: false,
    furtherUnits: [],
  },
];

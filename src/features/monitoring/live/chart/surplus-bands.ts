import type { MinuteBalance } from '@records/plans/balances/minute-balances';
import { scaleLinear } from 'd3-scale';

/** ColorBrewer's PuOr, from too few trucks to too many. */
const SCHEME = [
  '#7f3b08',
  '#b35806',
  '#e08214',
  '#fdb863',
  '#fee0b6',
  '#f7f7f7',
  '#d8daeb',
  '#b2abd2',
  '#8073ac',
  '#542788',
  '#2d004b',
];

type Balance = Pick<MinuteBalance, 'at' | 'practicalSurplus'>;

/** The stretches of equal practical surplus. */
export function surplusBands(balances: readonly Balance[]) {
  const starts = balances.filter(
    (minute, index) => minute.practicalSurplus !== balances[index - 1]?.practicalSurplus,
  );

  return starts.map(({ at, practicalSurplus }, index) => ({
    startAt: at,
    endAt: (starts[index + 1] ?? balances.at(-1))?.at ?? at,
    practicalSurplus,
  }));
}

export function surplusColors(balances: readonly Balance[]): (surplus: number) => string {
  const most = Math.max(1, ...balances.map(({ practicalSurplus }) => Math.abs(practicalSurplus)));

  return scaleLinear(
    SCHEME.map((_, index) => (index / 5 - 1) * most),
    SCHEME,
  );
}

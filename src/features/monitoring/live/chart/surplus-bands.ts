import type { MinuteBalance } from '@records/plans/balances/minute-balances';

type Balance = Pick<MinuteBalance, 'at' | 'practicalSurplus'>;

/** Joins the minutes that have the same surplus of trucks. */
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

/**
 * Returns a function for the colour of a surplus: orange for too few trucks, and purple for too many. The larger the surplus, the
 * stronger the colour.
 */
export function surplusColors(balances: readonly Balance[]): (surplus: number) => string {
  const most = Math.max(1, ...balances.map(({ practicalSurplus }) => Math.abs(practicalSurplus)));

  return (surplus) => {
    const share = Math.round((Math.abs(surplus) / most) * 100);
    return `color-mix(in oklab, var(${surplus < 0 ? '--orange' : '--purple'}) ${share}%, var(--surface))`;
  };
}

import type { ColorName } from '@lib/colors/palette';
import type { DayLoad, TotalPoint } from './day-series';
import { runningTotals } from './day-series';
import { INBOUND, type LayerKey, OUTBOUND, PLANNED } from './layers';

/** A line that shows the tons so far, with a dot for each load. A dashed line shows planned tons. */
export interface TonSeries {
  key: string;
  label: string;
  color: ColorName;
  isDashed: boolean;
  points: readonly TotalPoint[];
  hasLine: boolean;
  hasDots: boolean;
}

interface Day {
  planned: readonly DayLoad[];
  actual: readonly DayLoad[];
  isOn: (key: LayerKey) => boolean;
}

const MATERIAL_COLORS: readonly ColorName[] = ['blue', 'orange', 'teal', 'indigo', 'pink'];

const DIRECTIONS = [
  {
    isOutbound: false,
    name: 'in',
    color: INBOUND,
    plannedColor: 'grey-light',
    tons: 'showIncomingTons',
    dots: { planned: 'showIncomingPlannedTransactions', actual: 'showIncomingActualTxns' },
  },
  {
    isOutbound: true,
    name: 'out',
    color: OUTBOUND,
    plannedColor: PLANNED,
    tons: 'showOutgoingTons',
    dots: { planned: 'showOutgoingPlannedTransactions', actual: 'showOutgoingActualTxns' },
  },
] as const;

export function directionSeries({ planned, actual, isOn }: Day): TonSeries[] {
  const series = DIRECTIONS.flatMap(({ isOutbound, name, color, plannedColor, tons, dots }) => {
    const totalsOf = (loads: readonly DayLoad[]) =>
      runningTotals(loads.filter((load) => load.isOutbound === isOutbound));

    return [
      {
        key: `planned-${name}`,
        label: `Planned ${name}`,
        color: plannedColor,
        isDashed: true,
        points: totalsOf(planned),
        hasLine: isOn(tons) && isOn('showPlannedTons'),
        hasDots: isOn(dots.planned),
      },
      {
        key: `actual-${name}`,
        label: `Hauled ${name}`,
        color,
        isDashed: false,
        points: totalsOf(actual),
        hasLine: isOn(tons),
        hasDots: isOn(dots.actual),
      },
    ];
  });

  return series.filter(({ points }) => points.length > 0);
}

/**
 * Returns a planned and an actual line for each material, both in the material's colour. Several grey planned lines would look
 * the same.
 */
export function materialSeries(
  { planned, actual, isOn }: Day,
  typeIds: readonly string[],
  nameOf: (typeId: string) => string,
): TonSeries[] {
  const series = typeIds.flatMap((id, index) =>
    [true, false].map((isPlanned) => ({
      key: `${id}-${isPlanned}`,
      label: isPlanned ? `${nameOf(id)}, planned` : nameOf(id),
      color: MATERIAL_COLORS[index % MATERIAL_COLORS.length] ?? PLANNED,
      isDashed: isPlanned,
      points: runningTotals((isPlanned ? planned : actual).filter((load) => load.materialTypeId === id)),
      hasLine: isOn(isPlanned ? 'showPlannedTxns' : 'showActualTxns'),
      hasDots: false,
    })),
  );

  return series.filter(({ points }) => points.length > 0);
}

import type { ColorName } from '@lib/colors/palette';

export type LayerKey =
  | 'showLegend'
  | 'showIncidents'
  | 'showPlannedTxns'
  | 'showActualTxns'
  | 'showPlannedTons'
  | 'showIncomingTons'
  | 'showOutgoingTons'
  | 'showSelectedProductionStat'
  | 'showSelectedActualProductionStat'
  | 'showIncomingPlannedTransactions'
  | 'showOutgoingPlannedTransactions'
  | 'showIncomingActualTxns'
  | 'showOutgoingActualTxns';

export interface Layer {
  group?: string;
  title: string;
  key: LayerKey;
}

export const INBOUND: ColorName = 'purple';
export const OUTBOUND: ColorName = 'green';
export const PLANNED: ColorName = 'grey';
export const STATISTIC: ColorName = 'yellow-dark';
export const PLANNED_STATISTIC: ColorName = 'grey-light';
export const INCIDENTS: ColorName = 'red';

/** Lists the layers of a day's chart, in the order of their switches. */
export function chartLayers(statistic: string, hasLinePerMaterialType: boolean): Layer[] {
  return [
    { title: 'Legend', key: 'showLegend' },
    { title: 'Incidents', key: 'showIncidents' },
    ...(hasLinePerMaterialType
      ? ([
          { group: 'Transactions', title: 'Planned', key: 'showPlannedTxns' },
          { group: 'Transactions', title: 'Actual', key: 'showActualTxns' },
        ] as const)
      : []),
    { group: 'Tons', title: 'Planned', key: 'showPlannedTons' },
    { group: 'Tons', title: 'Incoming', key: 'showIncomingTons' },
    { group: 'Tons', title: 'Outgoing', key: 'showOutgoingTons' },
    { group: statistic, title: 'Planned', key: 'showSelectedProductionStat' },
    { group: statistic, title: 'Actual', key: 'showSelectedActualProductionStat' },
    { group: 'Transactions', title: 'Planned (In)', key: 'showIncomingPlannedTransactions' },
    { group: 'Transactions', title: 'Planned (Out)', key: 'showOutgoingPlannedTransactions' },
    { group: 'Transactions', title: 'Actual (In)', key: 'showIncomingActualTxns' },
    { group: 'Transactions', title: 'Actual (Out)', key: 'showOutgoingActualTxns' },
  ];
}

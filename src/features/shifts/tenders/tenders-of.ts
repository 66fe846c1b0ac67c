import type { Maybe } from '@lib/values/presence';

interface WithTenderShifts<Tender> {
  isDeleted: boolean;
  tenderJobScheduleShifts: readonly { tender: Maybe<Tender> }[];
}

const tendersOf =
  (type: string) =>
  <Tender extends { modelName: string }>(shift: WithTenderShifts<Tender>): Tender[] =>
    shift.isDeleted
      ? []
      : shift.tenderJobScheduleShifts.flatMap(({ tender }) =>
          tender?.modelName.endsWith(type) ? [tender] : [],
        );

/** Returns the tender of each offer of a planned shift. Include `tender-job-schedule-shifts.tender`. */
export const getBrokerTenders = tendersOf('broker-tender');
export const getCustomerTenders = tendersOf('customer-tender');

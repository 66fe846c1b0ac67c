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

/** One entry for each of a planned shift's offers to a trucker. Include `tender-job-schedule-shifts.tender`. */
export const getBrokerTenders = tendersOf('broker-tender');
export const getCustomerTenders = tendersOf('customer-tender');

import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import type { Query } from '@data/server/query';
import { pickByDate } from '@lib/dates/compare-dates';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import type { SiteTenderShift } from '@records/site-monitoring/site-shifts';
import { zoneOf } from '@records/zones/zone-of';
import type { ClearableProps } from '@ui/inputs/input-props';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

const SHIFTS = 'tender-job-schedule-shifts';

const SHIFT_PATHS = [
  'shift-feedbacks',
  'shift-feedbacks.created-by',
  'shift-feedbacks.reason',
  'trucker-shift-set',
  'seller-operations-contact',
  'trailer',
  'accepted-trucker',
  'accepted-trucker.broker',
  'tender',
  'job-schedule-shift',
  'job-schedule-shift.start-site',
  'material-transactions',
  'ready-to-work',
  'ready-to-work.created-by',
  'expected-time-of-arrivals',
  'expected-time-of-arrivals.created-by',
];

const QUERY = {
  meta: { 'material-transaction': 'material_type_display_name' },
  include: [SHIFTS, ...SHIFT_PATHS.map((path) => `${SHIFTS}.${path}`)],
} satisfies Query;

/** Chooses one of the plan's shifts that were offered to truckers. Each option shows how far the shift is. */
export const PlanShiftSelect = observer(function PlanShiftSelect(
  props: ClearableProps<string> & { planId: string },
) {
  const queryAll = useService(QueryAll);
  const formatDateTime = useFormatDateTime();

  const shifts = useComputedTask(props.planId, function* (id) {
    const [plan] = yield* queryAll.perform('material-site-monitoring.job-production-plan', {
      ...QUERY,
      filter: { id },
    });

    return plan?.brokerTenderJobScheduleShifts ?? [];
  });

  function optionOf(shift: SiteTenderShift) {
    const timeOf = (instant: Date | null | undefined) =>
      formatDateTime(instant, 'LT', { timeZone: zoneOf(shift) });
    const loads = shift.materialTransactions.filter(({ isCounted }) => isCounted).length;
    const expectedAt = pickByDate(shift.expectedTimeOfArrivals, 'createdAt', 'latest')?.expectedAt;

    const facts = [
      shift.acceptedTrucker?.companyName,
      shift.cancelledAt && 'Cancelled',
      shift.checkedInAt
        ? `Checked in ${timeOf(shift.checkedInAt)}`
        : expectedAt && `Expected ${timeOf(expectedAt)}`,
      loads > 0 ? countOf(loads, 'load') : null,
      ...shift.shiftFeedbacks.filter(({ isNegative }) => isNegative).map(({ reason }) => reason?.name),
    ];

    return {
      value: shift.id,
      label: joinPresent(
        [timeOf(shift.startAt), shift.sellerOperationsContact?.name ?? 'No driver', shift.trailer?.number],
        ' · ',
      ),
      description: joinPresent(facts, ' · '),
    };
  }

  return (
    <Select<string>
      {...props}
      {...loadingProps(shifts)}
      options={(shifts.value ?? []).map(optionOf)}
      blankLabel="The whole plan"
    />
  );
});

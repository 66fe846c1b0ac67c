import type { LinkTarget } from '@core/router/link-target';
import { useService } from '@core/services/use-service';
import type { RecordOf, RecordName } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import type { Query } from '@data/server/query';
import { AuditToggle } from '@features/time-cards/card-actions/audit-toggle';
import { PayrollCertificationToggle } from '@features/time-cards/card-actions/card-toggles';
import { timeCardLink } from '@features/time-cards/card-lists/time-card-link';
import { joinPresent } from '@lib/text/join';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { TRUCKER, CUSTOMER } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';
import { Badge } from '@ui/badges/badge';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { EmptyState } from '@ui/states/empty-state';
import { LoadedItems } from '@ui/states/loaded-items';
import { StatusBadge } from '@ui/status/status-badge';
import { DataTable } from '@ui/tables/data-table';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { DRIVER_COLUMN, LAST_CHANGE_COLUMN, TIMES_COLUMN, WORK_COLUMNS } from '../card-columns';
import { SHIFT_META } from '../card-query';

const NOTHING_OPEN = { icon: 'check', title: 'Nothing is open here', isCompact: true } as const;

interface Props {
  cards: readonly { id: string }[];
}

function useFullyLoaded<Name extends RecordName>(type: Name, cards: Props['cards'], query: Query) {
  const queryAll = useService(QueryAll);

  return useComputedTask(
    cards.map(({ id }) => id),
    (ids) => queryAll.byIds(type, ids, query),
  );
}

type OpenShift = RecordOf<'time-card.status.tender-job-schedule-shift'>;

/** The branch's members get this link. A customer's members may not open the pages of truckers that the branch has hired. */
const truckersShiftLink = (shift: OpenShift): LinkTarget => ({
  to: `${TRUCKER}.shifts.show`,
  params: {
    branch_id: shift.broker?.id ?? '',
    trucker_id: shift.truckerId ?? '',
    shift_id: shift.id,
  },
});

const customersShiftLink = ({ broker, customer, jobScheduleShift }: OpenShift): LinkTarget => ({
  to: `${CUSTOMER}.shifts.show`,
  params: {
    branch_id: broker?.id ?? '',
    customer_id: customer?.id ?? '',
    shift_id: jobScheduleShift?.acceptedCustomerTenderJobScheduleShiftId ?? '',
  },
});

export const OpenShifts = observer(function OpenShifts({ shifts }: { shifts: readonly OpenShift[] }) {
  const formatWhen = useFormatWhen();
  const { isMemberOfBranch } = useService(SessionUser);

  if (shifts.length === 0) return <EmptyState {...NOTHING_OPEN} />;

  return (
    <List aria-label="Shifts without a time card">
      {shifts.map((shift) => (
        <ListItem
          key={shift.id}
          link={isMemberOfBranch ? truckersShiftLink(shift) : customersShiftLink(shift)}
          title={joinPresent(
            [shift.trucker?.companyName, formatWhen(shift.startAt, { timeZone: zoneOf(shift) })],
            ' · ',
          )}
          subtitle={<Facts of={[shift.jobProductionPlan?.jobName, shift.customer?.companyName]} />}
          aside={shift.isExpectingTimeCardPreApproval && <Badge tone="yellow">Needs pre-approval</Badge>}
        />
      ))}
    </List>
  );
});

export const ReviewList = observer(function ReviewList({
  cards,
  afterAudit,
}: Props & { afterAudit?: () => void }) {
  const loaded = useFullyLoaded('time-card.approvals.time-card', cards, {
    sort: '-updated-at',
    include:
      'customer,broker,job-schedule-shift,accepted-customer-tender-job-schedule-shift,time-card-status-changes,time-card-status-changes.changed-by',
    meta: SHIFT_META,
  });

  return (
    <LoadedItems from={loaded} empty={NOTHING_OPEN}>
      {(rows) => (
        <DataTable
          aria-label="Time cards to review"
          rows={rows}
          columns={[
            DRIVER_COLUMN,
            TIMES_COLUMN,
            ...WORK_COLUMNS,
            LAST_CHANGE_COLUMN,
            {
              header: 'Audit',
              hidden: !afterAudit,
              cell: (card) =>
                afterAudit && (
                  <AuditToggle
                    timeCardId={card.id}
                    audit={card.timeCardApprovalAudit}
                    afterChange={afterAudit}
                  />
                ),
            },
          ]}
        />
      )}
    </LoadedItems>
  );
});

export const SubmissionList = observer(function SubmissionList({ cards }: Props) {
  const formatWhen = useFormatWhen();
  const { isMemberOfBranch } = useService(SessionUser);
  const loaded = useFullyLoaded('time-card', cards, {
    sort: 'start-at',
    include: [
      'customer,trucker,accepted-customer-tender-job-schedule-shift,broker,job,time-card-status-changes,time-card-status-changes.changed-by',
      'job-schedule-shift.customer,job-schedule-shift.job.job-production-plan,tender-job-schedule-shift',
    ].join(','),
    meta: { job_schedule_shift: 'accepted_shift_assignment' },
  });

  return (
    <LoadedList aria-label="Time cards to submit" from={loaded} empty={NOTHING_OPEN}>
      {(card) => (
        <ListItem
          link={timeCardLink(card, isMemberOfBranch ? 'trucker' : 'customer')}
          title={joinPresent(
            [card.trucker?.companyName, formatWhen(card.startAt, { timeZone: zoneOf(card) })],
            ' · ',
          )}
          subtitle={
            <Facts
              of={[
                card.jobScheduleShift?.meta.accepted_shift_assignment?.driver_name,
                card.job?.jobProductionPlan?.jobName,
                card.customer?.companyName,
                card.latestStatusChange?.comment,
              ]}
            />
          }
          aside={<StatusBadge status={card.status} />}
        />
      )}
    </LoadedList>
  );
});

export const CertificationList = observer(function CertificationList({
  cards,
  afterSave,
}: Props & { afterSave: () => void }) {
  const formatWhen = useFormatWhen();
  const { isMemberOfBranch } = useService(SessionUser);
  const classification = 'job-schedule-shift.project-labor-classification';
  const loaded = useFullyLoaded('time-card', cards, {
    include: [
      'trucker',
      'customer',
      'broker',
      'tender-job-schedule-shift',
      'accepted-customer-tender-job-schedule-shift',
      'time-card-payroll-certification',
      'job-schedule-shift',
      classification,
      `${classification}.project`,
      `${classification}.labor-classification`,
    ],
    meta: { time_card: 'is_payroll_certification_required' },
  });

  return (
    <LoadedList aria-label="Time cards to certify" from={loaded} empty={NOTHING_OPEN}>
      {(card) => {
        const { project, laborClassification } = card.jobScheduleShift?.projectLaborClassification ?? {};

        return (
          <ListItem
            link={timeCardLink(card, isMemberOfBranch ? 'trucker' : 'customer')}
            title={joinPresent(
              [card.trucker?.companyName, formatWhen(card.startAt, { timeZone: zoneOf(card) })],
              ' · ',
            )}
            subtitle={<Facts of={[project?.name, laborClassification?.name]} />}
            actions={<PayrollCertificationToggle timeCard={card} afterSave={afterSave} />}
          />
        );
      }}
    </LoadedList>
  );
});

import { useService } from '@core/services/use-service';
import { sleep } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import { AlsoWaiting } from '@features/record-controls/also-waiting/also-waiting';
import { addDays } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { readersZone } from '@lib/dates/zone';
import { formatKey } from '@lib/labels/key-labels';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { Card, CardBody } from '@ui/cards/card';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import { Tabs } from '@ui/navigation/tabs';
import { Loaded } from '@ui/states/loaded';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { CloseOuts, type CloseOutLists, type CloseOutScope, dateRangeOptions } from './close-out-lists';
import { OpenShifts, ReviewList, SubmissionList, CertificationList } from './open-lists';

const SETTLE_MS = 100;

interface OpenTab {
  tab: string;
  setTab: (tab: string) => void;
}

/** A page can keep in its address whether the dashboard is unfolded, and which tab is open. Otherwise, the dashboard keeps both. */
interface Props extends CloseOutScope, Partial<OpenTab> {
  isExpanded?: boolean;
  setIsExpanded?: (isExpanded: boolean) => void;
}

/**
 * Lists the work that is left before an organization's recent shifts are closed. The lists load only while the dashboard is
 * unfolded.
 */
export const StatusDashboard = observer(function StatusDashboard(props: Props) {
  const [isUnfolded, setIsUnfolded] = useState(false);
  const [openTab, setOpenTab] = useState('summary');
  const {
    isExpanded = isUnfolded,
    setIsExpanded = setIsUnfolded,
    tab = openTab,
    setTab = setOpenTab,
    ...scope
  } = props;

  return (
    <Card
      title="Time Card Status"
      icon="clipboard-check"
      actions={
        <Btn
          variant="ghost"
          icon={isExpanded ? 'chevron-up' : 'chevron-down'}
          aria-expanded={isExpanded}
          onClick={() => setIsExpanded(!isExpanded)}
        >
          {isExpanded ? 'Hide' : 'Show What Is Open'}
        </Btn>
      }
    >
      {isExpanded && (
        <Dashboard
          key={`${scope.organizationId ?? ''}|${scope.selectedCustomer ?? ''}`}
          scope={scope}
          tab={tab}
          setTab={setTab}
        />
      )}
    </Card>
  );
});

const Dashboard = observer(function Dashboard({ scope, tab, setTab }: OpenTab & { scope: CloseOutScope }) {
  const lists = useService(CloseOuts).for(scope);
  const { days } = lists;
  const zone = readersZone(useService(Clock));
  const { isAdmin } = useService(SessionUser);
  const store = useService(Store);
  const organization =
    scope.organizationModelName && store.peek(scope.organizationModelName, scope.organizationId);
  const isAuditing =
    organization && 'isAuditingTimeCardApprovals' in organization
      ? organization.isAuditingTimeCardApprovals
      : !scope.organizationModelName && lists.timeCardsRequiringAudit.length > 0;

  const loaded = useComputedTask([days, lists.mayReview, lists.cardChangeCount], function* () {
    yield* sleep(SETTLE_MS);
    if (!lists.isFresh) yield* lists.load();

    return lists;
  });
  useRefreshWhileShown(loaded, { every: 5 * 60_000 });

  function refresh() {
    lists.lastRefreshedAt = undefined;
    loaded.retry();
  }

  function choose(chosen: DayRange) {
    lists.chosenDays = chosen;
    refresh();
  }

  return (
    <CardBody className="grid grid-cols-1 gap-3">
      <div className="flex flex-wrap items-center gap-2">
        <DateRangeFilter
          label="Open shifts of"
          isLabelHidden
          size="sm"
          className="w-full sm:w-68"
          dateRangeOptions={dateRangeOptions(lists.today)}
          value={days}
          onChange={choose}
        />
        <Btn size="sm" icon="refresh" isPending={loaded.isComputing} onClick={refresh}>
          Refresh
        </Btn>
      </div>
      {days && (
        <AlsoWaiting
          noun="earlier shift"
          of={['tender-job-schedule-shifts', 'start-at']}
          filter={lists.shiftsBefore(days.startOn)}
          zone={zone}
          onShow={(startOn) => {
            choose({ startOn, endOn: days.endOn });
            setTab('shifts');
          }}
        />
      )}
      {/* Not needed for a branch, because its list of time cards names these above. */}
      {days && scope.organizationModelName === 'customer' && lists.mayReview && (
        <AlsoWaiting
          noun="earlier time card"
          of={['time-cards', 'start-at']}
          filter={{ status: 'submitted', ...lists.approvable }}
          firstDay={days.startOn}
          zone={zone}
          onShow={(startOn) => {
            // In a time zone further west, the shift may have been on the day before.
            choose({ startOn: addDays(startOn, -1), endOn: days.endOn });
            setTab('approval');
          }}
        />
      )}
      <Loaded from={loaded.current}>
        {() => <Summary {...{ lists, refresh, tab, setTab }} showsAudits={isAdmin || Boolean(isAuditing)} />}
      </Loaded>
    </CardBody>
  );
});

interface SummaryProps extends OpenTab {
  lists: CloseOutLists;
  showsAudits: boolean;
  refresh: () => void;
}

const Summary = observer(function Summary({ lists, showsAudits, refresh, tab, setTab }: SummaryProps) {
  const [perspective, setPerspective] = useState<'customer' | 'trucker'>('customer');
  const { shiftsWithoutTimeCards: shifts, timeCardsRequiringPayrollCertification: certifiable } = lists;
  const {
    timeCardsRequiringSubmission: toSubmit,
    timeCardsRequiringApproval: toApprove,
    timeCardsRequiringAudit: toAudit,
  } = lists;

  const steps = compact([
    { id: 'shifts', label: 'No Time Card', open: shifts, list: <OpenShifts shifts={shifts} /> },
    { id: 'submission', label: 'To Submit', open: toSubmit, list: <SubmissionList cards={toSubmit} /> },
    lists.mayReview
      ? { id: 'approval', label: 'To Approve', open: toApprove, list: <ReviewList cards={toApprove} /> }
      : null,
    lists.mayReview && showsAudits
      ? {
          id: 'audit',
          label: 'To Audit',
          open: toAudit,
          list: <ReviewList cards={toAudit} afterAudit={refresh} />,
        }
      : null,
    {
      id: 'payroll',
      label: 'To Certify',
      open: certifiable.filter((card) => !card.timeCardPayrollCertificationId),
      list: <CertificationList cards={certifiable} afterSave={refresh} />,
    },
  ]);
  const chosen = steps.find(({ id }) => id === tab);
  const countColumn = (header: string, open: (typeof steps)[number]['open']) => ({
    header,
    type: 'number' as const,
    total: 'sum' as const,
    value: ({ id }: { id: string }) =>
      open.filter((item) => item[perspective]?.companyName === id).length || null,
  });
  const names = uniq(
    compact(steps.flatMap(({ open }) => open.map((item) => item[perspective]?.companyName))),
  ).toSorted();

  return (
    <Tabs
      aria-label="What is open"
      tabs={[
        { id: 'summary', label: 'Summary' },
        ...steps.map(({ id, label, open }) => ({ id, label, count: open.length })),
      ]}
      selected={chosen?.id ?? 'summary'}
      onSelect={setTab}
    >
      {chosen?.list ?? (
        <DataTable
          aria-label="Open by company"
          actions={
            <BtnGrp
              aria-label="Group by"
              size="sm"
              options={[
                { value: 'customer', label: 'By Customer' },
                { value: 'trucker', label: 'By Trucker' },
              ]}
              selected={perspective}
              onSelect={setPerspective}
            />
          }
          emptyText="Everything in these days is closed."
          rows={names.map((name) => ({ id: name }))}
          columns={[
            { header: 'Company', value: ({ id }) => id },
            ...steps.flatMap(({ id, label, open }) =>
              id === 'submission'
                ? ['editing', 'rejected'].map((status) =>
                    countColumn(
                      formatKey(status),
                      toSubmit.filter((card) => card.status === status),
                    ),
                  )
                : countColumn(label, open),
            ),
          ]}
        />
      )}
    </Tabs>
  );
});

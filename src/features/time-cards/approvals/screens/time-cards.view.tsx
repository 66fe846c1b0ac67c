import { assign } from '@core/reactive/assign';
import { routeView } from '@core/router/route-view';
import { useViewState } from '@core/views/use-view-state';
import { AlsoWaiting } from '@features/record-controls/also-waiting/also-waiting';
import { addDays } from '@lib/dates/day';
import { readersZone } from '@lib/dates/zone';
import { Clock } from '@platform/clock/clock';
import { BRANCH } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { ListFilters } from '@ui/filters/list-filters';
import { Switch } from '@ui/inputs/switch';
import { List } from '@ui/lists/list';
import { PageLayout } from '@ui/page/page-layout';
import { RefreshUnlessTicked } from '@ui/selection/refresh-unless-ticked';
import { useRowSelection } from '@ui/selection/use-row-selection';
import { Select } from '@ui/selects/select';
import { useAllPages } from '@ui/states/listed-pages';
import { LoadedItems } from '@ui/states/loaded-items';
import { ApprovalsState } from '../approvals-state';
import { ApprovalsTable } from '../approvals-table';
import { BulkActions } from '../bulk-actions';
import { StatusDashboard } from '../dashboard/status-dashboard';
import { GenerationRow } from '../generation-row';
import type { ApprovalCard } from '../records/approval-card';
import { showLastWeek, TimeCardsRoute } from './time-cards.route';

export const TimeCardsView = routeView(TimeCardsRoute, ({ route, screen }) => {
  const branchId = route.param('branch_id');
  const lastDay = addDays(screen.firstDay, -1);
  const selection = useRowSelection<ApprovalCard>();
  const state = useViewState(ApprovalsState, { branchId, screen, selection, list: route.modelTask });
  const allPages = useAllPages(route.modelTask);

  return (
    <PageLayout
      title="Time Cards"
      icon="time-card"
      width="full"
      toolbar={<ListFilters screen={screen} />}
      actions={
        <BtnLinkTo
          to={`${BRANCH}.invoices.time-card-report`}
          query={
            screen.startOn ? { 'start-on': screen.startOn, 'end-on': screen.endOn || screen.startOn } : {}
          }
          icon="report"
        >
          Report
        </BtnLinkTo>
      }
    >
      <StatusDashboard
        organizationModelName="broker"
        organizationId={branchId}
        selectedCustomer={screen.customer}
        isExpanded={screen.isTimeCardStatusCardExpanded}
        setIsExpanded={(isExpanded) => (screen.isTimeCardStatusCardExpanded = isExpanded)}
        tab={screen.timeCardStatusTab}
        setTab={(tab) => (screen.timeCardStatusTab = tab)}
      />
      <AlsoWaiting
        noun="earlier time card"
        of={['time-cards', 'start-at']}
        filter={{
          'approvable-by': route.use(SessionUser).userId,
          broker: branchId,
          ...screen.filter,
          status: 'submitted',
        }}
        firstDay={screen.firstDay}
        zone={readersZone(route.use(Clock))}
        onShow={(earliestDay) =>
          // In a time zone further west, the shift may have been on the day before.
          assign(screen, { startOn: addDays(earliestDay, -1), endOn: lastDay, status: 'submitted' })
        }
      />

      {state.invoiceGenerations.length > 0 && (
        <Card title="Invoice Generation" icon="invoice">
          <List aria-label="Invoice generations">
            {state.invoiceGenerations.map((generation) => (
              <GenerationRow
                key={generation.id}
                generation={generation}
                onCompleted={() => state.reloadTimeCardTask.start(generation.timeCardIds ?? [])}
              />
            ))}
          </List>
        </Card>
      )}
      {state.timeCards.length > 0 && (
        <div className="flex flex-wrap items-center gap-x-5 gap-y-2 print:hidden">
          <Btn
            size="sm"
            isPending={state.selectAllTask.isRunning}
            onClick={() => state.selectAllTask.start()}
          >
            Select All{' '}
            {!state.list.hasMore && state.list.errors.length === 0 && state.filteredTimeCards.length}
          </Btn>
          <Select
            label="Quantity"
            isLabelHidden
            isClearable
            size="sm"
            blankLabel="All quantities"
            className="w-44"
            isLoading={allPages.isRunning}
            onOpen={allPages.start}
            options={state.quantityLabels.map((label) => ({ value: label, label }))}
            value={state.selectedStuom}
            onChange={(label) => (state.selectedStuom = label)}
          />
          <Switch
            label="Hide zero quantities"
            value={state.excludeZeroTimeCards}
            onChange={(isOn) => (state.excludeZeroTimeCards = isOn)}
          />
          <Switch
            label="Show photos"
            value={screen.isShowingAttachments}
            onChange={(isOn) => (screen.isShowingAttachments = isOn)}
          />
        </div>
      )}
      <BulkActions state={state} />
      {/* While cards wait for approval, no others join them. Otherwise, "Select All" would approve some that the user has not read. */}
      {state.timeCards.every(({ status }) => status !== 'submitted') && (
        <RefreshUnlessTicked load={route.modelTask} selection={selection} every={5 * 60_000} />
      )}
      <LoadedItems
        from={state.list}
        items={state.filteredTimeCards}
        empty={{
          icon: 'time-card',
          title: screen.startOn ? 'No time cards' : 'No time cards today',
          description: 'None that you may approve match these dates and filters.',
          action: !screen.startOn && <Btn onClick={() => showLastWeek(screen)}>Show Last Week</Btn>,
        }}
      >
        {() => <ApprovalsTable state={state} isShowingAttachments={screen.isShowingAttachments} />}
      </LoadedItems>
    </PageLayout>
  );
});

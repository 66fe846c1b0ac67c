import { routeView } from '@core/router/route-view';
import { useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { isListed } from '@data/loading/record-list';
import { sortByDate } from '@lib/dates/compare-dates';
import { containsText } from '@lib/text/search';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { DateStepper } from '@ui/dates/date-stepper';
import { SearchInput } from '@ui/inputs/search-input';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { rawJobNumberOf } from '../raw-job-groups';
import { UnmanagedJobsCreator } from '../unmanaged-jobs-creator';
import { UnmanagedPlans } from '../unmanaged-plans';
import { UnmatchedSales } from '../unmatched-sales';
import { UnmanagedJobsRoute } from './unmanaged-jobs.route';

export const UnmanagedJobsView = routeView(UnmanagedJobsRoute, ({ screen, modelTask }) => {
  const branchId = useParam('branch_id');
  const nav = useService(NavHierarchy);
  const creator = useService(UnmanagedJobsCreator);
  const tickets = sortByDate(modelTask.value?.filter(isListed) ?? [], 'transactionAt').filter(
    (ticket) =>
      ticket.status === 'unmatched' &&
      !ticket.isVoided &&
      containsText(rawJobNumberOf(ticket), screen.rawJobNumber),
  );

  return (
    <PageLayout
      title="Unmanaged Jobs Creator"
      subtitle="Makes a plan for each job number of the supplier's that belongs to no plan yet"
      icon="magic"
      width="full"
      toolbar={
        <div className="flex flex-wrap items-center gap-2">
          <DateStepper
            value={screen.day}
            onChange={(day) => (screen.transactionDate = nav.unlessToday(day, screen.transactionDate))}
          />
          <SearchInput
            value={screen.rawJobNumber}
            placeholder="Job number on the ticket"
            className="w-full sm:w-72"
            onSearch={(text) => (screen.rawJobNumber = text)}
          />
        </div>
      }
    >
      <UnmanagedPlans
        onCancel={() => {
          creator.resetPlans();
          modelTask.reload();
        }}
      />
      <LoadedItems
        from={modelTask}
        items={tickets}
        empty={{
          icon: 'material-transaction',
          title: 'No unmatched tickets on this day',
          description: 'Tickets that a plan has claimed are not listed. Try another day.',
        }}
      >
        {(items) => (
          <UnmatchedSales
            tickets={items}
            branchId={branchId}
            isCreating={creator.workTask.isRunning}
            onCreate={(chosen) => creator.createUnmanagedJobs(chosen, branchId)}
          />
        )}
      </LoadedItems>
    </PageLayout>
  );
});

import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { sortByDescending } from '@lib/lists/sort-by';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { Dialog } from '@ui/overlays/dialog';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { ChangeReportItemTime } from './change-report-item-time';

/** Lists how the plans have been moved, the latest change first. */
export const ScheduleChanges = observer(function ScheduleChanges({
  plans,
  onClose,
}: {
  plans: readonly CrewPlan[];
  onClose: () => void;
}) {
  const queryAll = useService(QueryAll);
  const formatWhen = useFormatWhen();

  const loading = useComputedTask(plans.map(({ id }) => id).join(','), function* (ids) {
    const works = yield* queryAll.perform('job-production-plan-schedule-change-work', {
      filter: { job_production_plan: ids },
      include: 'job-production-plan,created-by',
    });
    return sortByDescending(works, 'createdAt');
  });

  return (
    <Dialog title="Schedule Changes" isDismissable onClose={onClose}>
      <LoadedList
        from={loading}
        size="sm"
        aria-label="Schedule changes"
        empty={{ title: 'These plans have not been moved', isCompact: true }}
      >
        {(work) => (
          <ListItem
            title={work.jobProductionPlan?.formattedJobName}
            subtitle={<Facts of={[work.createdBy?.name, formatWhen(work.createdAt)]} />}
            aside={<ChangeReportItemTime changeWork={work} />}
          />
        )}
      </LoadedList>
    </Dialog>
  );
});

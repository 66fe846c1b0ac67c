import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { isListed } from '@data/loading/record-list';
import { sortByDescending } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { Switch } from '@ui/inputs/switch';
import { LoadedList } from '@ui/lists/loaded-list';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { FeedbackItem } from './feedback-item';

const INCLUDES = [
  'reason',
  'tender-job-schedule-shift',
  'tender-job-schedule-shift.seller-operations-contact',
  'tender-job-schedule-shift.trailer',
  'tender-job-schedule-shift.tender.buyer',
  'tender-job-schedule-shift.tractor',
  'created-by',
  'trucker',
].join(',');

/** The feedback that a user has received as a driver. */
export const UserFeedbackList = observer(function UserFeedbackList({ userId }: { userId: string }) {
  const queryAll = useService(QueryAll);
  const [isFilteringManual, setIsFilteringManual] = useState(false);
  const [reasonId, setReasonId] = useState<string | null>(null);

  const load = useComputedTask(userId, function* (driver) {
    if (!driver) return [];

    const query = { filter: { driver }, sort: '-created-at', include: INCLUDES };
    return yield* queryAll.perform('shift-feedback', query);
  });

  const received = (load.value ?? []).filter(isListed);
  const shown = received.filter(
    (feedback) =>
      !(isFilteringManual && feedback.createdByBot) && (!reasonId || feedback.reasonId === reasonId),
  );

  return (
    <>
      {received.length > 0 && (
        <div className="flex flex-wrap items-center gap-x-6 gap-y-3">
          <Select<string>
            label="Reason"
            isLabelHidden
            isClearable
            blankLabel="All reasons"
            className="w-full sm:w-80"
            options={idOptions(uniq(compact(received.map(({ reason }) => reason))), 'name')}
            value={reasonId}
            onChange={setReasonId}
          />
          <Switch label="Hide automatic feedback" value={isFilteringManual} onChange={setIsFilteringManual} />
        </div>
      )}

      <LoadedList
        aria-label="Feedback"
        from={load}
        items={sortByDescending(shown, 'createdAt')}
        empty={
          received.length > 0
            ? { icon: 'search', title: 'Nothing matches these filters' }
            : {
                icon: 'star',
                title: 'No feedback yet',
                description: 'Praise and complaints about shifts driven show here.',
              }
        }
      >
        {(feedback) => <FeedbackItem feedback={feedback} namesShift />}
      </LoadedList>
    </>
  );
});

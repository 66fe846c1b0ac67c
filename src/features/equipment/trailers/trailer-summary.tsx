import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

/** Counts the trailers in service by classification. It includes the truckers that the branch manages. */
export const TrailerSummary = observer(function TrailerSummary({ branchId }: { branchId: string }) {
  const queryAll = useService(QueryAll);
  const [expanded, setExpanded] = useState<readonly string[]>([]);

  const loading = useComputedTask(branchId, function* (broker) {
    const trailers = yield* queryAll.perform('trailer-summary.trailer', {
      filter: { 'in-service': true, broker },
      include: 'trailer-classification,tractor,trucker,trucker.broker',
    });
    const counted = trailers.filter((trailer) => trailer.isSummarizedFor(broker));
    const groups = groupToMap(counted, ({ trailerClassification }) => trailerClassification?.name ?? '');

    return sortBy(
      [...groups].map(([id, members]) => ({ id, members })),
      'id',
    );
  });
  const names = loading.value?.map(({ id }) => id) ?? [];
  const areAllExpanded = names.every((name) => expanded.includes(name));

  return (
    <Card
      title="In Service"
      subtitle="Managed truckers"
      actions={
        names.length > 0 && (
          <Btn size="sm" variant="ghost" onClick={() => setExpanded(areAllExpanded ? [] : names)}>
            {areAllExpanded ? 'Collapse All' : 'Expand All'}
          </Btn>
        )
      }
    >
      <LoadedList
        aria-label="Trailer summary"
        from={loading}
        empty={{ isCompact: true, title: 'No trailers in service' }}
      >
        {({ id, members }) => (
          <ListItem
            title={id}
            aside={members.length}
            onClick={() =>
              setExpanded(expanded.includes(id) ? expanded.filter((each) => each !== id) : [...expanded, id])
            }
          >
            {expanded.includes(id) &&
              [...groupToMap(members, ({ trucker }) => trucker)].map(([trucker, own]) => (
                <p key={trucker?.id} className="mt-1 text-xs wrap-break-word text-ink-muted">
                  <span className="font-medium text-ink">{trucker?.companyName}</span>{' '}
                  {own.map(({ number }) => number).join(', ')}
                </p>
              ))}
          </ListItem>
        )}
      </LoadedList>
    </Card>
  );
});

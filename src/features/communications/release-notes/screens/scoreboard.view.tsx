import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { groupToMap } from '@lib/lists/group-by';
import { sortByDescending } from '@lib/lists/sort-by';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';

/** Ranks the authors by their number of published notes. */
export const ScoreboardView = observer(function ScoreboardView() {
  const queryAll = useService(QueryAll);

  const writers = useComputedTask(null, function* () {
    const notes = yield* queryAll.perform('release-note', {
      filter: { 'is-published': true },
      include: 'created-by',
    });
    const groups = groupToMap(
      notes.filter(({ createdById }) => createdById),
      (note) => note.createdById,
    );
    const rows = [...groups].map(([id, written]) => ({
      id: id ?? '',
      writer: written[0]?.createdBy,
      count: written.length,
    }));

    return sortByDescending(rows, 'count');
  });

  return (
    <PageLayout title="Scoreboard" subtitle="Release Notes" icon="weight" width="narrow">
      <LoadedItems from={writers} empty={{ icon: 'release-note', title: 'No published release notes yet' }}>
        {(rows) => (
          <DataTable
            aria-label="Scoreboard"
            rows={rows}
            columns={[
              {
                header: 'Name',
                value: ({ writer }) => writer?.name,
                cell: (row) => `${row.writer?.name ?? ''}${row === rows[0] ? ' 🏆' : ''}`,
              },
              { header: 'Count', type: 'number', value: ({ count }) => count },
            ]}
          />
        )}
      </LoadedItems>
    </PageLayout>
  );
});

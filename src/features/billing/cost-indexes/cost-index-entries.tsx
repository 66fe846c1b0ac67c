import { formatDay } from '@lib/dates/format-in-zone';
import { sortByDescending } from '@lib/lists/sort-by';
import type { CostIndex } from '@records/rates/cost-index';
import type { CostIndexEntry } from '@records/rates/cost-index-entry';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { CostIndexEntryDialog } from './cost-index-entry-dialog';

/** Lists an index's values, the latest first. A value that a rate already follows cannot be deleted. */
export const CostIndexEntries = observer(function CostIndexEntries({
  costIndex,
  afterSave,
}: {
  costIndex: CostIndex;
  afterSave: () => void;
}) {
  const [editing, setEditing] = useState<{ entry?: CostIndexEntry }>();
  const entries = sortByDescending(
    costIndex.entries.filter(({ isNew }) => !isNew),
    'startOn',
  );

  return (
    <Card
      title="Entries"
      actions={
        <Btn size="sm" variant="primary" icon="plus" onClick={() => setEditing({})}>
          New Entry
        </Btn>
      }
    >
      {entries.length === 0 ? (
        <EmptyState isCompact title="No entries yet" description="Add a value for each range of days." />
      ) : (
        <List aria-label="Entries">
          {entries.map((entry) => (
            <ListItem
              key={entry.id}
              title={<span className="tabular-nums">{entry.value}</span>}
              subtitle={`${formatDay(entry.startOn)} – ${formatDay(entry.endOn)}`}
              aside={
                entry.isActive ? (
                  <Badge tone="green">Active</Badge>
                ) : (
                  entry.isUpcoming && <Badge>Upcoming</Badge>
                )
              }
              actions={
                <>
                  {entry.canDelete && <DeleteBtn model={entry} size="sm" />}
                  <Btn
                    variant="ghost"
                    size="sm"
                    icon="edit"
                    aria-label={`Edit the entry from ${formatDay(entry.startOn)}`}
                    onClick={() => setEditing({ entry })}
                  />
                </>
              }
            />
          ))}
        </List>
      )}
      {editing && (
        <CostIndexEntryDialog
          {...{ costIndex, afterSave }}
          entry={editing.entry}
          onClose={() => setEditing(undefined)}
        />
      )}
    </Card>
  );
});

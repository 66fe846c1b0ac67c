import { useService } from '@core/services/use-service';
import type { RecordName } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { Masking } from '@data/masking/masking';
import { formatTitle } from '@lib/labels/key-labels';
import { splitCommaList } from '@lib/lists/membership';
import { lookUp } from '@lib/values/objects';
import { Btn } from '@ui/buttons/btn';
import { Menu, MenuItem } from '@ui/overlays/menu';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { Filters, SummaryFilter } from './summary-report';

interface Props {
  offered: Readonly<Record<string, SummaryFilter>>;
  value: Filters;
  /** The branch whose records the filters offer. Needed only if the address has no branch. */
  branchId?: string;
  /** Called with null to remove a filter. */
  onChange: (key: string, value: string | null) => void;
}

/** Lists the filters that are set, with their values in words. The user can add, change and remove filters. */
export const FilterBar = observer(function FilterBar({ offered, value, branchId, onChange }: Props) {
  const [editing, setEditing] = useState<string>();
  const filter = lookUp(offered, editing);
  const unused = Object.keys(offered).filter((key) => !(key in value));

  return (
    <section
      aria-label="Filters"
      className={cn(
        'flex flex-wrap items-center gap-2',
        (editing || unused.length < Object.keys(offered).length) && 'w-full',
      )}
    >
      {Object.entries(value).map(([key, held]) => (
        <FilterChip
          // A chip loads the names for its value only once, so another value needs a new chip.
          key={`${key} ${String(held)}`}
          filter={lookUp(offered, key) ?? { label: formatTitle(key) }}
          value={held}
          onEdit={lookUp(offered, key) && (() => setEditing(key))}
          onRemove={() => onChange(key, null)}
        />
      ))}

      {editing && filter ? (
        <FilterEditor
          key={editing}
          filter={filter}
          branchId={branchId}
          initial={String(value[editing] ?? '')}
          onAdd={(added) => {
            onChange(editing, added);
            setEditing(undefined);
          }}
          onCancel={() => setEditing(undefined)}
        />
      ) : (
        unused.length > 0 && (
          <Menu
            trigger={
              <Btn size="sm" variant="ghost" icon="filter">
                Filter
              </Btn>
            }
          >
            {unused.map((key) => (
              <MenuItem key={key} onClick={() => setEditing(key)}>
                {offered[key]?.label ?? key}
              </MenuItem>
            ))}
          </Menu>
        )
      )}
    </section>
  );
});

interface EditorProps {
  filter: SummaryFilter;
  branchId?: string;
  initial: string;
  onAdd: (value: string) => void;
  onCancel: () => void;
}

function FilterEditor({ filter, branchId, initial, onAdd, onCancel }: EditorProps) {
  const [value, setValue] = useState(initial);

  return (
    <fieldset className="flex min-w-0 flex-wrap items-center gap-2 rounded-card border bg-surface p-2 max-sm:w-full">
      <legend className="sr-only">{filter.label}</legend>
      <div className="w-64 max-w-full min-w-0">
        {filter.input(
          {
            label: filter.label,
            isLabelHidden: true,
            size: 'base',
            value,
            onChange: (next) => setValue(next ?? ''),
            isClearable: false,
            blankLabel: `Select ${filter.label.toLowerCase()}`,
          },
          branchId,
        )}
      </div>
      <Btn variant="primary" isDisabled={!value.trim()} onClick={() => onAdd(value.trim())}>
        Add Filter
      </Btn>
      <Btn variant="ghost" onClick={onCancel}>
        Cancel
      </Btn>
      {filter.note && <p className="w-full text-xs text-ink-muted">{filter.note}</p>}
    </fieldset>
  );
}

interface ChipProps {
  filter: Pick<SummaryFilter, 'label' | 'heading' | 'model' | 'mask' | 'valueLabel'>;
  value: string | number | boolean;
  onEdit?: () => void;
  onRemove: () => void;
}

const FilterChip = observer(function FilterChip({ filter, value, onEdit, onRemove }: ChipProps) {
  const masking = useService(Masking);
  const { label, heading = `${label}:`, model, mask, valueLabel } = filter;
  const text = String(value);

  return (
    <span className="inline-flex max-w-full items-center rounded-control border border-accent/25 bg-accent-soft pl-2.5 text-accent-ink">
      <span className="truncate">
        <span className="font-medium">{heading}</span>{' '}
        {model ? (
          <RecordNames model={model} ids={text} />
        ) : (
          (valueLabel?.(text) ?? (mask && masking.isOn ? masking.mock(mask, text) : text))
        )}
      </span>
      {onEdit && (
        <Btn size="sm" variant="ghost" icon="edit" aria-label={`Change ${label}`} onClick={onEdit} />
      )}
      <Btn size="sm" variant="ghost" icon="times" aria-label={`Remove ${label}`} onClick={onRemove} />
    </span>
  );
});

const RecordNames = observer(function RecordNames({ model, ids }: { model: RecordName; ids: string }) {
  const queryAll = useService(QueryAll);
  const found = useComputedTask([model, ids], function* () {
    const page = { limit: Math.max(splitCommaList(ids).length, 1) };
    const records = yield* queryAll.perform(model, { filter: { id: ids }, page, loadSinglePage: true });

    return records.map((record) => {
      const { companyName, name } = record as { companyName?: string; name?: string };
      return companyName || name || '';
    });
  });

  return found.isLoading ? 'Loading...' : found.value?.join(', ');
});

import type { Flow } from '@core/tasks/run';
import { useTask } from '@core/views/use-task';
import { toTheEnd } from '@data/persistence/to-the-end';
import { tryDelete } from '@data/persistence/try-save';
import type { BaseModel } from '@data/records/base-model';
import { formatKey, lastSegment } from '@lib/labels/key-labels';
import { observer } from 'mobx-react-lite';
import type { Size } from '../theme/size';
import { Btn } from './btn';
import { useStaged } from './use-staged';

/** A record type can name relationships whose records are deleted before it. */
type Destroyable = BaseModel & { dependentDestroy?: readonly string[] };

interface DeleteBtnProps<Model> {
  model: Model | readonly Model[] | null | undefined;
  label?: string;
  confirmationLabel?: string;
  size?: Size;
  isDisabled?: boolean;
  /** Further relationships whose records are deleted first. */
  deleteRelationships?: readonly (keyof Model & string)[];
  /** Reads the records again, and returns those that may still be deleted: see `recheck` in `data/persistence`. */
  recheck?: (records: readonly Model[]) => Flow<readonly Model[]>;
  /** Called after all records were deleted. */
  afterDestroy?: (records: readonly Model[]) => void;
}

/** Deletes in two steps: a trash can, then "Confirm Delete". */
export const DeleteBtn = observer(function DeleteBtn<Model extends Destroyable>(
  props: DeleteBtnProps<Model>,
) {
  const { label, confirmationLabel = 'Confirm Delete', size = 'sm', isDisabled } = props;
  const { deleteRelationships, recheck, afterDestroy } = props;
  const records = [props.model ?? []].flat() as Model[];

  const { isStaged, setIsStaged, focusRef } = useStaged();

  const destroyTask = useTask({ policy: 'drop' }, function* () {
    if (records[0])
      yield* toTheEnd(records[0], function* () {
        yield* deleteEach(recheck ? yield* recheck(records) : records, deleteRelationships);
        if (records.every(({ isDestroyed }) => isDestroyed)) afterDestroy?.(records);
      });

    setIsStaged(false);
  });

  if (!isStaged) {
    const title =
      `${isDisabled ? 'Cannot ' : ''}Delete ${formatKey(lastSegment(records[0]?.modelName))}`.trim();

    return (
      <span title={isDisabled ? title : undefined} className="inline-flex">
        <Btn
          ref={focusRef}
          variant="ghost"
          size={size}
          icon="trash-alt"
          aria-label={label ? undefined : title}
          tooltip={title}
          isDisabled={isDisabled}
          className="data-hovered:bg-danger-soft data-hovered:text-danger-ink"
          onClick={() => setIsStaged(true)}
        >
          {label}
        </Btn>
      </span>
    );
  }

  // Cancel comes last, because the trash can was at the end of the row. So a double click deletes nothing.
  return (
    <span className="inline-flex gap-1">
      <Btn
        variant="danger"
        size={size}
        icon="trash-alt"
        isPending={destroyTask.isRunning}
        onClick={destroyTask.start}
      >
        {confirmationLabel}
      </Btn>
      <Btn
        ref={focusRef}
        variant="secondary"
        size={size}
        icon="times"
        aria-label="Cancel"
        tooltip=""
        isDisabled={destroyTask.isRunning}
        onClick={() => setIsStaged(false)}
      />
    </span>
  );
});

/**
 * Deletes one record after another, each after the records that depend on it. Stops at the first failure, and returns whether all
 * were deleted. After a failure, the next try leaves out the records that are deleted already.
 */
function* deleteEach(
  records: readonly Destroyable[],
  deleteRelationships: readonly string[] = [],
): Flow<boolean> {
  for (const record of records) {
    if (record.isDestroyed) continue;

    for (const name of [...(record.dependentDestroy ?? []), ...deleteRelationships]) {
      const related: unknown = yield* record.load(name as keyof Destroyable & string);
      if (!(yield* deleteEach([related ?? []].flat() as Destroyable[]))) return false;
    }

    if (!(yield* tryDelete(record))) return false;
  }

  return true;
}

import { type ErrorObject, errorObjectsOf } from '@core/errors/server-error';
import type { WritableValues } from '@core/reactive/assign';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { chunk } from '@lib/lists/chunk';
import { FlashMessages } from '@platform/flash/flash-messages';

const BATCH_SIZE = 25;
const SMALL_BATCH_SIZE = 5;
const OVERLOADED_STATUSES = new Set(['500', '503']);

type Assignment = RecordOf<'material-transaction-shift-assignment'>;
type AssignOptions = Partial<
  Pick<Assignment, 'skipMaterialTransactionShiftSkewValidation' | 'enableLinkInvoiced' | 'comment'>
>;

interface AssignResult {
  /** A record for each batch that the server accepted. */
  assignments: Assignment[];
  errors: ErrorObject[];
}

/**
 * Links any number of tickets to a shift, in batches. If one batch is too much for the server, the rest is sent in smaller ones.
 */
export class MaterialTransactionShiftAssignmentTasks extends Service {
  readonly assignShiftTask = task(
    this,
    { policy: 'enqueue' },
    function* (
      shiftId: string,
      ticketIds: readonly string[],
      options: AssignOptions = {},
    ): Flow<AssignResult> {
      const result: AssignResult = { assignments: [], errors: [] };
      const values = { ...options, tenderJobScheduleShiftId: shiftId };

      for (const batch of chunk(ticketIds, BATCH_SIZE)) {
        const errors = yield* this.send(batch, values, result);
        if (!OVERLOADED_STATUSES.has(errors[0]?.status ?? '')) {
          result.errors.push(...errors);
          continue;
        }

        const linkedIds = new Set(
          result.assignments.flatMap(({ materialTransactionIds }) => materialTransactionIds.map(String)),
        );
        for (const smallBatch of chunk(
          ticketIds.filter((id) => !linkedIds.has(id)),
          SMALL_BATCH_SIZE,
        ))
          result.errors.push(...(yield* this.send(smallBatch, values, result)));
        break;
      }

      return result;
    },
  );

  /** Returns the server's errors, if any. */
  private *send(
    materialTransactionIds: string[],
    values: WritableValues<Assignment>,
    result: AssignResult,
  ): Flow<readonly ErrorObject[]> {
    const assignment = this.use(Store).create('material-transaction-shift-assignment', {
      ...values,
      materialTransactionIds,
    });

    try {
      result.assignments.push(yield* saveValues(assignment));
    } catch (failure) {
      return errorObjectsOf(failure);
    }

    if (!assignment.isProcessed)
      this.use(FlashMessages).info('Created quembra request to link invoiced mtxn.');
    return [];
  }
}

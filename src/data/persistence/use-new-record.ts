import type { WritableValues } from '@core/reactive/assign';
import { tracked } from '@core/reactive/tracked';
import type { RecordName, RecordOf } from '@core/store/record-types';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import type { BaseModel } from '../records/base-model';
import { Store } from '../store/store';

class NewRecord<Name extends RecordName> extends ViewState<{ type: Name }> {
  @tracked accessor record: RecordOf<Name> | null = null;

  override setUp(): void {
    this.onDestroy(this.close);
  }

  open(values: WritableValues<RecordOf<Name>>): void {
    this.close();
    this.record = this.use(Store).create(this.props.type, values);
  }

  readonly close = (): void => {
    const record: BaseModel | null = this.record;
    if (record?.isNew && !record.isSaving) record.rollback();

    this.record = null;
  };
}

/**
 * The new record of a "New…" dialog. The dialog shows while there is one. If the user closes it or leaves the page, a record
 * that was not saved is removed.
 */
export function useNewRecord<Name extends RecordName>(type: Name): NewRecord<Name> {
  return useViewState(NewRecord<Name>, { type });
}

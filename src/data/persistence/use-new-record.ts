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

/** The record of a "New…" dialog, which shows while there is one. Closing it, or leaving, drops one that was not saved. */
export function useNewRecord<Name extends RecordName>(type: Name): NewRecord<Name> {
  return useViewState(NewRecord<Name>, { type });
}

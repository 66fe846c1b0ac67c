import { ServerError } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import { isSameJson } from '@core/store/is-same-json';
import type { RecordName } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { settled } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { Fetch } from '@data/persistence/fetch';
import { saveValues } from '@data/persistence/save-values';
import type { BaseModel } from '@data/records/base-model';
import { overtakenError } from '@data/store/overtaken';
import { Store } from '@data/store/store';
import { dasherize } from '@lib/text/casing';
import { isBlank } from '@lib/values/presence';
import { Btn } from '@ui/buttons/btn';
import type { BoundField } from '@ui/forms/bound-field';
import { fieldLabel } from '@ui/forms/field-label';
import { Spinner } from '@ui/loading/spinner';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { InlineEditor } from './inline-editor';

interface Props<Value> {
  modelName: RecordName;
  id: string;
  /** The attribute's name in camel case. The server must store the value as the record has it: a text, a number or a flag. */
  attribute: string;
  /** Called after each save with the value that the server now has, even if it has refused the new one. */
  onSave?: (value: Value | null) => void;
  children: (field: BoundField<Value | null>) => ReactNode;
}

class AttributeEditor<Value> extends ViewState<Props<Value>> {
  /** Undefined until it has been read. */
  @tracked accessor fetchedAttribute: Value | null | undefined;

  readonly fetchTask = task(this, { policy: 'restartable' }, function* (): Flow {
    const { modelName, id, attribute } = this.props;
    if (!id) return;

    const value = yield* this.use(Fetch).attribute(modelName, id, dasherize(attribute));
    if (value !== undefined) this.fetchedAttribute = value as Value | null;
  });

  override setUp(): void {
    this.watch(
      () => [this.props.modelName, this.props.id, this.props.attribute],
      () => {
        this.fetchedAttribute = undefined;
        this.fetchTask.start();
      },
    );
  }

  *save(value: Value | null): Flow {
    const { modelName, id, attribute } = this.props;
    const record: BaseModel = yield* this.use(Store).find(modelName, id);
    yield* this.refuseOvertaken(record, value);

    // The record's own check would compare with the value in the store, which this user has not seen.
    const outcome = yield* settled(saveValues(record, { [attribute]: value }, { overrulesOthers: true }));
    if (outcome.state === 'succeeded') this.fetchedAttribute = value;

    // The value was saved, even if it cannot be read back.
    yield* settled(this.fetchTask.perform());
    this.props.onSave?.(this.fetchedAttribute ?? null);

    if (outcome.state === 'failed') throw outcome.error;
  }

  /** Fails if a colleague has changed the value since it was read. The user then knows theirs, so the next save replaces it. */
  private *refuseOvertaken(record: BaseModel, typed: Value | null): Flow {
    const seen = this.fetchedAttribute;
    yield* this.fetchTask.perform();
    const theirs = this.fetchedAttribute;

    const field = record.recordSchema.fields.get(this.props.attribute);
    if (!field || isBlank(theirs) || isSameJson(theirs, seen) || isSameJson(theirs, typed)) return;

    this.props.onSave?.(theirs ?? null);
    throw new ServerError([overtakenError(field, String(theirs))]);
  }
}

/** Edits an attribute that the screen has not loaded. It reads the value directly from the server. */
export const InlineAttributeEditor = observer(function InlineAttributeEditor<Value = string>(
  props: Props<Value>,
) {
  const label = fieldLabel(props.attribute);
  const editor = useViewState(AttributeEditor<Value>, props);
  const value = editor.fetchedAttribute;

  // If the value cannot be read, the user must not edit it. They would replace it without having seen it.
  if (value === undefined) {
    return editor.fetchTask.isRunning ? (
      <Spinner />
    ) : (
      <Btn size="sm" variant="ghost" icon="refresh" onClick={editor.fetchTask.start}>
        Load {label.toLowerCase()}
      </Btn>
    );
  }

  return (
    <InlineEditor<Value | null> {...{ label, value }} save={(staged) => editor.save(staged)}>
      {props.children}
    </InlineEditor>
  );
});

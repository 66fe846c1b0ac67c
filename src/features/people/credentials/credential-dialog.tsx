import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { toTheEnd } from '@data/persistence/to-the-end';
import { tryDelete, trySave } from '@data/persistence/try-save';
import type { Day } from '@lib/dates/day';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import type { UserCredential } from '@records/credentials/user-credential';
import { Btn } from '@ui/buttons/btn';
import { DateInput } from '@ui/dates/date-input';
import { ApplyBtn } from '@ui/overlays/apply-btn';
import { Confirm } from '@ui/overlays/confirm';
import { Dialog } from '@ui/overlays/dialog';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';

interface Props {
  /** The ids of the credentials, separated by commas. */
  ids: string;
  afterChange: () => void;
  onClose: () => void;
}

class CredentialEditor extends ViewState<Props> {
  readonly loadTask = modelTask(this, function* () {
    const query = { filter: { id: this.props.ids }, include: 'user,user-credential-classification' };

    return yield* this.use(QueryAll).perform('user-credential', query);
  });

  readonly saveTask = task(this, { policy: 'drop' }, function* (): Flow {
    const isSaved = yield* trySave(this.credentials, undefined, { successMessage: 'Credential updated.' });

    // Reloads after a refusal, too, because some credentials may have been saved.
    this.props.afterChange();
    if (isSaved) this.props.onClose();
  });

  readonly deleteTask = task(this, { policy: 'drop' }, function* (): Flow {
    const { length } = this.credentials;
    const title = length > 1 ? `Delete these ${length} credentials?` : 'Delete this credential?';
    const question = { title, confirmLabel: 'Delete', isDestructive: true };
    if (!(yield* this.use(Confirm).ask(question))) return;

    yield* toTheEnd(this, () => this.deleteAll());

    if (this.credentials.length === 0) this.props.onClose();
  });

  override setUp(): void {
    this.loadTask.start();

    this.onDestroy(() => {
      for (const credential of this.credentials) if (!credential.isSaving) credential.rollback();
    });
  }

  get credentials(): UserCredential[] {
    return (this.loadTask.value ?? []).filter(({ isDestroyed }) => !isDestroyed);
  }

  /** Deletes all of the credentials, even if the user closes the dialog meanwhile. */
  private *deleteAll(): Flow {
    for (const credential of this.credentials) {
      yield* tryDelete(credential, {
        successMessage: 'Credential deleted.',
        failureMessage: 'Problem deleting credential.',
        onSuccess: this.props.afterChange,
      });
    }
  }

  dateField(name: 'issuedOn' | 'expiresOn') {
    const days = uniq(this.credentials.map((credential) => credential[name]));

    return {
      value: days[0],
      hint:
        days.length > 1
          ? `These differ. A change gives all ${this.credentials.length} the same day.`
          : undefined,
      onChange: (day: Day | null) => {
        for (const credential of this.credentials) credential[name] = day;
      },
    };
  }
}

/** Changes the dates of credentials, or deletes them. */
export const CredentialDialog = observer(function CredentialDialog(props: Props) {
  const editor = useViewState(CredentialEditor, props);
  const { credentials, saveTask, deleteTask } = editor;
  const isEmpty = credentials.length === 0;

  return (
    <Dialog
      title={
        joinPresent(uniq(credentials.map((each) => each.userCredentialClassificationName)), ', ') ||
        'Credential'
      }
      description={joinPresent(uniq(credentials.map(({ user }) => user?.name)), ', ')}
      staysOpen={saveTask.isRunning}
      onClose={props.onClose}
      actions={
        <>
          <Btn
            variant="ghost"
            icon="trash-alt"
            className="sm:mr-auto"
            isDisabled={isEmpty}
            isPending={deleteTask.isRunning}
            onClick={deleteTask.start}
          >
            Delete
          </Btn>
          <Btn onClick={props.onClose}>Cancel</Btn>
          <ApplyBtn
            variant="primary"
            isDisabled={isEmpty}
            isPending={saveTask.isRunning}
            onClick={saveTask.start}
          >
            Save
          </ApplyBtn>
        </>
      }
    >
      <LoadedItems
        from={editor.loadTask}
        isInset={false}
        empty={{ icon: 'search', title: 'Not found', description: 'It may have been deleted.' }}
      >
        {() => (
          <div className="grid gap-4 sm:grid-cols-2">
            <DateInput label="Issued on" {...editor.dateField('issuedOn')} tense="past" isClearable />
            <DateInput label="Expires on" {...editor.dateField('expiresOn')} tense="future" isClearable />
          </div>
        )}
      </LoadedItems>
    </Dialog>
  );
});

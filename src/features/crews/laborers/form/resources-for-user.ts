import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { validates } from '@core/validation/validates';
import { validations, type Validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { isListed } from '@data/loading/record-list';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import { comingWorkOf } from '@features/crews/schedules/tell-of-coming-work';
import { joinPresent } from '@lib/text/join';
import { compact, type Maybe } from '@lib/values/presence';
import { Confirm } from '@ui/overlays/confirm';
import { CredentialDraft } from './credential-draft';
import { LaborerDraft } from './laborer-draft';

export interface ResourcesProps {
  customerId: string;
  userId?: Maybe<string>;
  laborers?: readonly RecordOf<'laborer'>[];
  userCredentials?: readonly RecordOf<'user-credential'>[];
}

/** Edits a person's classifications with a customer, and their credentials, in one form. */
export class ResourcesForUser extends ViewState<ResourcesProps> {
  @tracked accessor userId = this.props.userId;

  @tracked accessor laborers: readonly LaborerDraft[] = (this.props.laborers?.length
    ? this.props.laborers
    : [undefined]
  ).map((laborer) => new LaborerDraft(this.app, { laborer }));

  @tracked accessor userCredentials: readonly CredentialDraft[] = (this.props.userCredentials ?? []).map(
    (credential) => new CredentialDraft(this.app, { credential }),
  );

  /** Records that the user has taken off the form. Saving deletes them. */
  @tracked private accessor removed: readonly BaseModel[] = [];

  readonly validations: Validations = validations(this, () => ({
    userId: validates.presence({ description: 'Member' }),
    laborers: validates.hasMany(),
    userCredentials: validates.hasMany(),
  }));

  private readonly heldCredentials = computedTask(
    this,
    () => this.userId,
    function* (user): Flow<readonly RecordOf<'user-credential'>[]> {
      if (!user) return [];

      return yield* this.use(QueryAll).perform('user-credential', {
        filter: { user },
        include: 'user-credential-classification',
      });
    },
  );

  /** The kinds of credential that the person has already, or gets in this form. */
  get takenClassificationIds(): Maybe<string>[] {
    const held = (this.heldCredentials.value ?? []).filter(
      (each) => isListed(each) && !this.removed.includes(each),
    );

    return [...held, ...this.userCredentials].map((each) => each.userCredentialClassificationId);
  }

  get externalLaborerId(): Maybe<string> {
    return this.laborers[0]?.externalLaborerId;
  }

  set externalLaborerId(text: Maybe<string>) {
    for (const draft of this.laborers) draft.externalLaborerId = text;
  }

  addLaborer(): void {
    const draft = new LaborerDraft(this.app, {});
    draft.externalLaborerId = this.externalLaborerId;
    this.laborers = [...this.laborers, draft];
  }

  addUserCredential(userCredentialClassificationId: string): void {
    this.userCredentials = [
      ...this.userCredentials,
      new CredentialDraft(this.app, { userCredentialClassificationId }),
    ];
  }

  readonly removeLaborerTask = task(this, { policy: 'drop' }, function* (draft: LaborerDraft): Flow {
    const { laborer } = draft;
    const isSure =
      !laborer ||
      (yield* this.use(Confirm).ask({
        title: `Remove ${laborer.nickname ?? 'this person'} as ${laborer.classificationName ?? 'laborer'}?`,
        message: joinPresent(
          [
            yield* comingWorkOf(laborer),
            'Past crews may no longer name them. Whoever has left is better made inactive.',
          ],
          ' ',
        ),
        confirmLabel: 'Remove',
        isDestructive: true,
      }));
    if (!isSure) return;

    this.laborers = this.laborers.filter((each) => each !== draft);
    this.removed = compact([...this.removed, draft.laborer]);
  });

  removeUserCredential(draft: CredentialDraft): void {
    this.userCredentials = this.userCredentials.filter((each) => each !== draft);
    this.removed = compact([...this.removed, draft.credential]);
  }

  /** Saves everything in turn, and stops when the server refuses something. */
  *save(): Flow {
    const store = this.use(Store);
    const user = yield* store.find('user', this.userId ?? '');
    const customer = yield* store.find('customer', this.props.customerId);

    for (const record of this.removed) if (!record.isDestroyed) yield* record.destroyRecord();
    for (const draft of this.laborers) yield* draft.saveFor(user, customer);
    for (const draft of this.userCredentials) yield* draft.saveFor(user);
  }
}

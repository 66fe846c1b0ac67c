import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';
import { compact } from '@lib/values/presence';
import { Device } from '@platform/shell/device';
import { GoogleTranslate } from '@platform/translation/google-translate';
import { SessionUser } from '@session/user/session-user';

/** Chooses the language of a user's screens. Nothing changes until `save`. */
export class LanguageChoice extends ViewState<{ user: RecordOf<'user'> }> {
  @tracked private accessor chosenId: string | null | undefined;

  readonly languages = computedTask(
    this,
    () => this.props.user.id,
    function* (userId): Flow<RecordOf<'language'>[]> {
      if (userId) yield* this.props.user.load('userLanguages', { include: 'language' });
      return sortBy(yield* this.use(QueryAll).perform('language'), 'name');
    },
  );

  /** Null if the user reads the screens in the language of their device. */
  get languageId(): string | null {
    return this.chosenId === undefined ? this.storedId : this.chosenId;
  }

  readonly choose = (id: string | null): void => {
    this.chosenId = id;
  };

  /** Call this after the user is saved. If the server refuses, this tells the user, and the stored language stays. */
  *save(): Flow {
    const { languageId } = this;
    if (languageId === this.storedId) return;

    const { user } = this.props;
    const spoken = user.peek('userLanguages');
    const chosen =
      spoken.find((each) => each.languageId === languageId) ??
      (languageId ? this.use(Store).create('user-language', { user, languageId }) : undefined);

    // Saves the new language first. If it is refused, the stored one is still the default.
    const earlier = spoken.filter((each) => each.isDefault && each !== chosen);
    const isSaved =
      (yield* trySave(compact([chosen]), { isDefault: true })) &&
      (yield* trySave(earlier, { isDefault: false }));

    if (isSaved && user.id === this.use(SessionUser).userId) {
      const language = this.use(Store).peek('language', languageId);
      this.use(GoogleTranslate).changeLocale(language?.code ?? this.use(Device).languageTag);
    }
  }

  private get storedId(): string | null {
    // A new user has none, and they are not loaded after the first save.
    return this.props.user.peek('userLanguages').find(({ isDefault }) => isDefault)?.languageId ?? null;
  }
}

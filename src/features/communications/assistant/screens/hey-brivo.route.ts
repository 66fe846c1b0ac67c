import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { SessionUser } from '@session/user/session-user';

class HeyBrivoScreen extends Screen {
  @queryParam({ refreshModel: true }) accessor content = '';
  /**
   * Puts the text into the field without asking it. `safeHref` sets this on every link in a text, because anybody may have written
   * the text.
   */
  @queryParam({ refreshModel: true }) accessor isDraft = false;
}

/** Opens `#/hey-brivo?content=…`. It asks the text as it stands and shows the question, unless the text is a draft. */
export class HeyBrivoRoute extends Route {
  override screen = this.screenState(HeyBrivoScreen);

  private readonly createTask = task(this as HeyBrivoRoute, { policy: 'drop' }, function* (): Flow {
    const question = this.use(Store).create('question');
    const isSaved = yield* trySave(question, {
      content: this.screen.content,
      ignoreOrganizationScopedNewsletters: this.use(SessionUser).isAdmin,
      source: 'link',
    });

    if (isSaved) this.replaceWith('browse.questions.show', { params: { question_id: question.id } });
    else this.replaceWith('browse');
  });

  override beforeModel() {
    return this.screen.isDraft ? undefined : this.createTask.perform();
  }
}

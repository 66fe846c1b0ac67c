import { Route } from '@core/router/route';
import { pageTitle } from '@session/layout/title-bar';

export class QuestionRoute extends Route {
  override behaviours = [pageTitle(() => `Question #${this.param('question_id')}`)];
}

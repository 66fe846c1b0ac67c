import { Service } from '@core/services/service';
import { recordLists } from '@data/loading/record-list';
import { OBJECTIVE_INCLUDE, PLAYS } from './objective-query';

/** The plays from which an objective can be started, with the objectives beneath them. */
export class PlayOptions extends Service {
  readonly #lists = recordLists(this, 'objective', () => ({
    query: { filter: PLAYS, include: OBJECTIVE_INCLUDE },
    holds: ({ isTemplate }) => isTemplate,
  }));

  readonly all = this.#lists('all');
}

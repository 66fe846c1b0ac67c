import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { type ModelTask, modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { referenceTo } from '@data/server/reference-to';
import { Store } from '@data/store/store';
import { companyOf } from '@features/management/companies/company';
import { leadToCompany } from '@features/management/companies/lead-to-company';
import type { Praise } from '../praise-card';
import { PraisesScreen } from '../praises-screen';

const LIST_INCLUDES = ['organization', 'given-by', 'recipients', 'culture-values'];
const REACTION_INCLUDES = [
  'public-praise-reactions',
  'public-praise-reactions.created-by',
  'public-praise-reactions.reaction-classification',
];

const PAGE_QUERY = {
  reload: true,
  meta: { public_praise: 'current_user_can_update,current_user_can_destroy' },
  include: [
    ...LIST_INCLUDES,
    'file-attachments',
    'file-attachments.created-by',
    'comments',
    'comments.created-by',
    'comments.file-attachments',
    'comments.file-attachments.created-by',
    ...REACTION_INCLUDES,
  ],
};

export class PraisesRoute extends Route {
  override screen = this.screenState(PraisesScreen);

  /** Loads all pages, because the summary counts every praise. */
  override modelTask = modelTask(this, function* (): Flow<readonly Praise[]> {
    return yield* this.use(QueryAll).perform('public-praise', {
      filter: { organization: referenceTo(companyOf(this)), ...this.screen.filter },
      include: [...LIST_INCLUDES, ...REACTION_INCLUDES],
      sort: '-id',
    });
  });
}

export class PraiseRoute extends Route {
  override modelTask: ModelTask<Praise> = modelTask(this, function* (): Flow<Praise> {
    return yield* this.use(Store).find('public-praise', this.param('public_praise_id'), PAGE_QUERY);
  });
}

/** Serves links that have only the praise's id. It opens the praise's page in its organization, if there is one. */
export class PraiseLinkRoute extends Route {
  override modelTask: ModelTask<Praise | null> = modelTask(this, function* (): Flow<Praise | null> {
    const store = this.use(Store);
    const id = this.param('public_praise_id');

    const [praise] = yield* store.query('public-praise', { filter: { id }, include: 'organization' });
    if (!praise) return null;

    yield* leadToCompany(this, praise.organization, 'public-praises.show', { public_praise_id: id });
    return yield* store.find('public-praise', id, PAGE_QUERY);
  });
}

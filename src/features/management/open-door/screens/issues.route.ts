import { isRefusal } from '@core/errors/server-error';
import { Route } from '@core/router/route';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { type ModelTask, modelTask } from '@data/loading/model-task';
import { findRecordOrRedirect } from '@data/loading/record-behaviours';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { referenceTo } from '@data/server/reference-to';
import { Store } from '@data/store/store';
import { companyOf } from '@features/management/companies/company';
import { leadToCompany } from '@features/management/companies/lead-to-company';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { OpenDoorMetadata } from '../open-door-metadata';

type Issue = RecordOf<'open-door-issue'>;

const PAGE_QUERY = {
  reload: true,
  include: 'organization,reported-by,file-attachments,file-attachments.created-by',
};

class IssuesScreen extends filteredScreen(
  namedAsWritten({
    selectedView: { default: 'issues', isIgnored: true, sentAs: false },
    selectedStatuses: filters.choice({
      label: 'Status',
      sentAs: 'status',
      isMultiple: true,
      options: (screen) => screen.use(OpenDoorMetadata).statuses,
      loadedBy: (screen) => screen.use(OpenDoorMetadata).metadata,
    }),
  }),
) {}

export class IssuesRoute extends Route {
  override screen = this.screenState(IssuesScreen);

  override modelTask = pagedModelTask(this, 'open-door-issue', () => ({
    filter: { organization: referenceTo(companyOf(this)), ...this.screen.filter },
    include: 'organization,reported-by',
    sort: '-id',
  }));
}

export class IssueRoute extends Route {
  override modelTask: ModelTask<Issue> = modelTask(this, function* (): Flow<Issue> {
    return yield* findRecordOrRedirect(this, {
      type: 'open-door-issue',
      id: this.param('open_door_issue_id'),
      query: PAGE_QUERY,
      isLost: isRefusal,
    });
  });
}

/** Serves links that have only the issue's id. It opens the issue's page in its organization, if there is one. */
export class IssueLinkRoute extends Route {
  override modelTask: ModelTask<Issue | null> = modelTask(this, function* (): Flow<Issue | null> {
    const store = this.use(Store);
    const id = this.param('open_door_issue_id');

    const [issue] = yield* store.query('open-door-issue', { filter: { id }, include: 'organization' });
    if (!issue) return null;

    yield* leadToCompany(this, issue.organization, 'open-door-issues.show', { open_door_issue_id: id });
    return yield* store.find('open-door-issue', id, PAGE_QUERY);
  });
}

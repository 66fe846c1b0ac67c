import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { UserRoute } from '@session/perspectives/user-route';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';

const TYPES = [
  { value: 'Email', label: 'Email' },
  { value: 'TextMessage', label: 'Text' },
];

export class CommunicationsScreen extends filteredScreen({
  messageType: filters.choice({
    label: 'Kind',
    default: 'All',
    allValue: 'All',
    sentAs: 'message-type',
    options: TYPES,
  }),
}) {}

export class CommunicationsRoute extends Route {
  override screen = this.screenState(CommunicationsScreen);

  override modelTask = pagedModelTask(this, 'communication', () => ({
    filter: { user: this.enclosing(UserRoute).id, ...this.screen.filter },
    sort: '-created-at',
    include: 'user,subject',
    page: { limit: 10 },
  }));
}

import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';

export class UsersScreen extends filteredScreen({
  name: filters.search({ label: 'Name' }),
  emailAddress: filters.text({ sentAs: 'email_address_like' }),
  mobileNumber: filters.text({ sentAs: 'mobile-number' }),
  driverStatus: filters.choice({
    options: ['suspended'],
    default: 'all',
    sentAs: 'is-suspended-from-driving',
    toServer: (status) => status === 'suspended',
  }),
  isAvailableForQuestionAssignment: filters.yesNo({
    label: 'Takes Questions',
    default: 'all',
    sentAs: 'is-available-for-question-assignment',
  }),
}) {}

export class UsersRoute extends Route {
  override screen = this.screenState(UsersScreen);

  override modelTask = pagedModelTask(this, 'user', () => ({
    include: 'memberships',
    meta: { user: 'is_generating_notification_posts' },
    sort: 'name',
    filter: this.screen.filter,
  }));
}

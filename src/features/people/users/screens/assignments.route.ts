import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { UserRoute } from '@session/perspectives/user-route';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';

class AssignmentsScreen extends filteredScreen(
  namedAsWritten({
    startOn: filters.dayRange({
      label: 'Dates',
      end: 'endOn',
      sentAs: 'start-on-effective-min',
      isLeading: true,
      blankLabel: 'All dates',
    }),
    endOn: filters.day({ sentAs: 'start-on-effective-max' }),
  }),
) {}

/** The crew places that the user fills, latest first. */
export class AssignmentsRoute extends Route {
  override screen = this.screenState(AssignmentsScreen);

  override modelTask = pagedModelTask(this, 'labor-requirement', () => ({
    filter: {
      'laborer-user': this.enclosing(UserRoute).id,
      ...this.screen.filter,
    },
    include: 'job-production-plan,resource-classification',
    sort: '-start-at-effective',
  }));
}

import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { addDays } from '@lib/dates/day';
import { sortByDescending } from '@lib/lists/sort-by';
import { laborerReferenceOf } from '@records/crews/laborer-reference';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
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
      blankLabel: 'Past year and later',
    }),
    endOn: filters.day({ sentAs: 'start-on-effective-max' }),
  }),
) {}

/**
 * Lists a user's assignments to crews, the latest first. Without chosen dates it lists one year, because there can be hundreds.
 */
export class AssignmentsRoute extends Route {
  override screen = this.screenState(AssignmentsScreen);

  override modelTask = modelTask(this, function* () {
    const resource = yield* laborerReferenceOf(this, this.enclosing(UserRoute).id);
    if (!resource) return [];

    const { filter, startOn, endOn } = this.screen;
    const yearAgo = addDays(this.use(NavHierarchy).today, -365);

    const assignments = yield* this.use(QueryAll).perform('labor-requirement', {
      filter: { resource, ...filter, ...(!startOn && !endOn && { 'start-on-effective-min': yearAgo }) },
      include: 'job-production-plan,resource-classification',
    });
    return sortByDescending(assignments, 'startOnEffective', 'startAtEffective');
  });
}

import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { sortByDescending } from '@lib/lists/sort-by';
import { laborerReferenceOf } from '@records/crews/laborer-reference';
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

  override modelTask = modelTask(this, function* () {
    const resource = yield* laborerReferenceOf(this, this.enclosing(UserRoute).id);
    if (!resource) return [];

    const assignments = yield* this.use(QueryAll).perform('labor-requirement', {
      filter: { resource, ...this.screen.filter },
      include: 'job-production-plan,resource-classification',
    });
    return sortByDescending(assignments, 'startAtEffective');
  });
}

import { Route } from '@core/router/route';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';

class ImportResultsScreen extends filteredScreen({
  broker: recordFilters.branch({ label: 'Branch' }),
  hasErrors: filters.yesNo({ label: 'Outcome', yes: 'With errors', no: 'Without errors' }),
}) {}

export class ImportResultsRoute extends Route {
  override screen = this.screenState(ImportResultsScreen);
}

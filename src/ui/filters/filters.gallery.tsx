import { Router } from '@core/router/router';
import { useService } from '@core/services/use-service';
import { StatusFiltersSettings } from '@spare/filters/status-filters-settings';
import { Btn } from '@ui/buttons/btn';
import { SAMPLE_PLANS } from '@ui/gallery/samples';
import { Specimen } from '@ui/gallery/specimen';
import { observer } from 'mobx-react-lite';
import { BulkStatusChangeSelector } from './bulk-status-change-selector';
import { filteredScreen } from './filtered-screen';
import { filters } from './filters';
import { ListFilters } from './list-filters';
import { SearchForm } from './search-form';
import { SelectedFilterValue } from './selected-filter-value';

class PlansScreen extends filteredScreen({
  q: filters.search({ label: 'Job name or number' }),
  status: filters.choice({ options: ['editing', 'submitted', 'approved'], isMultiple: true }),
  isActive: filters.yesNo({ label: 'Customer', default: 'true', yes: 'Active', no: 'Inactive' }),
  startOnMin: filters.dayRange({ label: 'Dates', end: 'startOnMax' }),
  startOnMax: filters.day(),
  ticketNumber: filters.text(),
  createdOn: filters.day(),
}) {}

export const FilterBar = observer(function FilterBar() {
  const screen = useService(Router).screenFor('about.glossary-terms', PlansScreen);

  return (
    <>
      <Specimen title="The filter bar" layout="bare">
        <ListFilters screen={screen} />
      </Specimen>
      <Specimen title="Its search screen" layout="bare" className="max-w-3xl">
        <SearchForm screen={screen} />
      </Specimen>
    </>
  );
});

export function OtherPieces() {
  return (
    <Specimen title="A chip, remembered filters, and a change of many statuses" layout="stack">
      <div>
        <SelectedFilterValue icon="trucker" label="Kessler Hauling" onClick={() => {}} />
      </div>
      <StatusFiltersSettings
        settingsGroup="gallery"
        settings={[{ value: 'showScrapped' }, { value: 'hideDone', label: 'Done', isCheckboxInverted: true }]}
      />
      <BulkStatusChangeSelector
        items={SAMPLE_PLANS}
        groupByStatus="status"
        actionsFor={() => [{ value: 'approve', label: 'Approve' }]}
      >
        {({ items }) => <Btn variant="primary">Change {items.length}</Btn>}
      </BulkStatusChangeSelector>
    </Specimen>
  );
}

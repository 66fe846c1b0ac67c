import { Store } from '@data/store/store';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { heldActionItems } from '../lists/filter-rules';
import { responsiblePeopleOf, sharedFilters } from '../lists/shared-filters';
import { hasActionItems, type ResponsibleOrganization } from '../responsible-organization';

export class UserActionItemsScreen extends filteredScreen(
  namedAsWritten({
    // Only the tab of an organization leaves out complete items by itself.
    ...sharedFilters((screen) => (screen.filterValue('selectedTab') === 'organization' ? 'Current' : 'All')),
    responsiblePerson: filters.choice({
      label: 'Responsible',
      isOfRows: true,
      options: (screen) => responsiblePeopleOf(heldActionItems(screen.use(Store))),
    }),
    selectedTab: { default: 'recent-activity', isIgnored: true },
    organizationId: { isIgnored: true },
    organizationModelName: { isIgnored: true },
  }),
) {
  get organization(): ResponsibleOrganization | undefined {
    const { organizationModelName: type, organizationId: id } = this;

    return id && hasActionItems(type) ? { type, id } : undefined;
  }

  /** Clears the filters, but stays on the tab. */
  override readonly reset = (): void => this.resetQuery(...this.searchParams);
}

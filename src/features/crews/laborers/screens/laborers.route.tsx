import { Route } from '@core/router/route';
import type { RecordOf } from '@core/store/record-types';
import {
  CraftClassPicker,
  CredentialClassificationPicker,
  LaborClassificationPicker,
} from '@features/record-controls/pickers/classification-pickers';
import { asCommaList, recordFilters } from '@features/record-controls/pickers/record-filters';
import { crewSearch } from '@lib/hauling/searches';
import { commaListIncludes, splitCommaList } from '@lib/lists/membership';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';

export class LaborersScreen extends filteredScreen(
  namedAsWritten({
    search: filters.search({ label: 'Name or ID', sentAs: false }),
    isActive: filters.choice({
      label: 'Status',
      default: 't',
      options: [
        { value: 't', label: 'Active' },
        { value: 'f', label: 'Inactive' },
      ],
      sentAs: 'is-active',
      toServer: (value) => value === 't',
    }),
    laborClassifications: {
      label: 'Classifications',
      sentAs: false,
      input: (props) => <LaborClassificationPicker {...asCommaList(props)} />,
    },
    laborCraftClasses: {
      label: 'Craft Classes',
      sentAs: false,
      input: (props) => <CraftClassPicker {...asCommaList(props)} />,
    },
    credentials: {
      sentAs: false,
      input: (props, { screen }) => (
        <CredentialClassificationPicker {...asCommaList(props)} customerId={screen.param('customer_id')} />
      ),
    },
    businessUnit: recordFilters.businessUnit({ sentAs: 'business-unit' }),
    view: { sentAs: false, isIgnored: true, isStanding: true },
  }),
) {
  /** Returns the laborers that pass the filters. They need one of the chosen classifications, but all chosen credentials. */
  narrow(laborers: readonly RecordOf<'laborer'>[]): RecordOf<'laborer'>[] {
    const allows = (chosen: string, id: string | null) => !chosen || commaListIncludes(chosen, id ?? '');

    return crewSearch(laborers, this.search).filter(
      ({ laborClassificationId, craftClassId, user }) =>
        allows(this.laborClassifications, laborClassificationId) &&
        allows(this.laborCraftClasses, craftClassId) &&
        splitCommaList(this.credentials).every((id) =>
          user?.userCredentials.some((held) => held.userCredentialClassificationId === id),
        ),
    );
  }
}

export class LaborersRoute extends Route {
  override screen = this.screenState(LaborersScreen);
}

import { companyOf } from '@features/management/companies/company';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { CultureValueFilter, PersonFilter } from './praise-filters';

const person = filters.record({
  model: 'user',
  attribute: 'name',
  input: (props, { screen }) => <PersonFilter {...props} company={companyOf(screen)} />,
});

export class PraisesScreen extends filteredScreen(
  namedAsWritten({
    receivedBy: { ...person, sentAs: 'recipients' },
    givenBy: { ...person, sentAs: 'given-by' },
    cultureValue: filters.record({
      model: 'culture-value',
      attribute: 'name',
      sentAs: 'culture-values',
      input: (props, { screen }) => <CultureValueFilter {...props} company={companyOf(screen)} />,
    }),
    startOn: filters.dayRange({ label: 'Dates', end: 'endOn', sentAs: 'created-on-min' }),
    endOn: filters.day({ sentAs: 'created-on-max' }),
  }),
) {}

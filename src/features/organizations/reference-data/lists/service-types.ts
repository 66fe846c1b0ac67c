import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';
import { recordLinks } from '../record-links';

const list = referenceList({
  type: 'service-type',
  title: 'Service Types',
  kind: 'Service Type',
  icon: 'wrench',
  about: 'What is billed, and the units in which it is counted.',
  query: { include: 'unit-of-measures' },
  paged: { sort: 'name' },
  fields: {
    name: {},
    abbreviation: {},
    unitOfMeasures: {
      label: 'Units of Measure',
      show: (units) => recordLinks(units, '~unit-of-measures.show', 'unit_of_measure_id'),
    },
    managedServiceType: {
      label: 'Manages',
      isUnlisted: true,
      show: (managed) => recordLinks(managed, '~service-types.show', 'service_type_id'),
    },
    quickbooksIncomeAccountName: { label: 'QuickBooks Income Account', isUnlisted: true },
    quickbooksExpenseAccountName: { label: 'QuickBooks Expense Account', isUnlisted: true },
  },
});

export const screens = referenceScreens(list);

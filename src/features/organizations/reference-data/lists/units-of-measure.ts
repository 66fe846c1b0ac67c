import { formatKey } from '@lib/labels/key-labels';
import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';
import { recordLinks } from '../record-links';

const list = referenceList({
  type: 'unit-of-measure',
  title: 'Unit of Measures',
  kind: 'Unit of Measure',
  icon: 'balance-scale',
  about: 'The units in which work and materials are counted.',
  query: { include: 'service-types' },
  paged: { sort: 'name' },
  fields: {
    name: {},
    abbreviation: {},
    metric: { label: 'Measures', show: (metric) => formatKey(metric) },
    serviceTypes: {
      label: 'Service Types',
      show: (types) => recordLinks(types, '~service-types.show', 'service_type_id'),
    },
    isQuantified: { label: 'Quantified', isUnlisted: true },
    isCalculated: { label: 'Calculated', isUnlisted: true },
  },
});

export const screens = referenceScreens(list);

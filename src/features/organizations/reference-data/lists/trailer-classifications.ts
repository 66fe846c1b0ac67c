import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';

const list = referenceList({
  type: 'trailer-classification',
  title: 'Trailer Classifications',
  kind: 'Trailer Classification',
  icon: 'trailer',
  about: 'The kinds of truck and trailer that a plan can ask for.',
  fields: {
    name: {},
    abbreviation: {},
    rearAxleCount: { label: 'Rear Axles' },
    capacityLbs: { label: 'Capacity (lb)' },
  },
});

export const screens = referenceScreens(list);

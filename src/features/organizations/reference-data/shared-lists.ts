import type { IconName } from '@ui/icons/icon-registry';
import type { OptionalScreen, ScreensLoader } from '@ui/reference-lists/reference-routes';

interface SharedList {
  name: string;
  title: string;
  icon: IconName;
  load: ScreensLoader;
  readerScreens?: readonly OptionalScreen[];
  /** The screens that only the admin area has. */
  adminScreens?: readonly OptionalScreen[];
}

/** The lists that all branches share. Administrators edit them, and everybody can read them under "about". */
export const SHARED_LISTS: readonly SharedList[] = [
  {
    name: 'equipment-classifications',
    title: 'Equipment Classifications',
    icon: 'equipment',
    load: () => import('./lists/equipment-classifications'),
    adminScreens: ['new', 'show', 'edit'],
  },
  {
    name: 'incident-tags',
    title: 'Incident Tags',
    icon: 'incident',
    load: () => import('./lists/incident-tags'),
  },
  {
    name: 'labor-classifications',
    title: 'Labor Classifications',
    icon: 'laborer',
    load: () => import('./lists/labor-classifications'),
    adminScreens: ['new', 'show', 'edit'],
  },
  {
    name: 'trailer-classifications',
    title: 'Trailer Classifications',
    icon: 'trailer',
    load: () => import('./lists/trailer-classifications'),
  },
  {
    name: 'service-types',
    title: 'Service Types',
    icon: 'wrench',
    load: () => import('./lists/service-types'),
    readerScreens: ['show'],
  },
  {
    name: 'unit-of-measures',
    title: 'Unit of Measures',
    icon: 'balance-scale',
    load: () => import('./lists/units-of-measure'),
    readerScreens: ['show'],
  },
  {
    name: 'shift-feedback-reasons',
    title: 'Shift Feedback Reasons',
    icon: 'star',
    load: () => import('./lists/shift-feedback-reasons'),
    readerScreens: ['show'],
    adminScreens: ['search', 'new', 'edit'],
  },
  {
    name: 'job-production-plan-cancellation-reason-types',
    title: 'Cancellation Reason Types',
    icon: 'job-production-plan',
    load: () => import('./lists/cancellation-reason-types'),
  },
];

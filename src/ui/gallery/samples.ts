import type { LinkTarget } from '@core/router/link-target';
import type { Loadable } from '@core/tasks/loadable';

export const CURRENT_SCREEN: LinkTarget = { to: 'about.glossary-terms' };
export const OTHER_SCREEN: LinkTarget = { to: 'about.material-types' };

export const SAMPLE_PLANS = [
  { id: '1', name: 'Route 47 resurfacing', customer: 'Halvorsen Paving', status: 'approved', tons: '1,240' },
  { id: '2', name: 'Millbrook school lot', customer: 'Tri-County Asphalt', status: 'submitted', tons: '380' },
  {
    id: '3',
    name: 'Airport taxiway C, mill and overlay',
    customer: 'Halvorsen Paving',
    status: 'editing',
    tons: '2,915',
  },
  { id: '4', name: 'Depot Street patching', customer: 'City of Fairmont', status: 'cancelled', tons: '64' },
];

/** Returns a load that stays in one state. */
export function sampleLoad<T>(state: Partial<Loadable<T>>): Loadable<T> {
  return { value: undefined, isLoading: false, errors: [], retry: () => {}, ...state };
}

import { mount } from '@core/router/tree/mount';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

const ENTRY = { title: 'Unavailabilities', sidebar: { beside: 'Users', icon: 'calendar' } } as const;

export const routes = [
  mount(CUSTOMER, {
    unavailabilities: { ...ENTRY, page: () => import('./screens/crew-unavailabilities.view') },
  }),
  mount(TRUCKER, {
    unavailabilities: { ...ENTRY, page: () => import('./screens/fleet-unavailabilities.view') },
  }),
];

import { mount } from '@core/router/tree/mount';
import { BRANCH, MATERIAL_SUPPLIER } from '@session/navigation/perspectives';
import type { MappingType } from './matchers';
import type { VendorKey } from './vendors';

const matcher = (type: MappingType) => () =>
  import('./screens/matcher.view').then(({ matcherOf }) => matcherOf(type));
const unavailable = (key: VendorKey) => () =>
  import('./screens/unavailable-vendor.view').then(({ unavailableVendorOf }) => unavailableVendorOf(key));

export const routes = [
  mount(BRANCH, {
    integrations: {
      title: 'Integrations',
      page: () => import('./screens/integrations.view'),
      sidebar: { icon: 'link' },
    },
    'integrations.digital-fleet-trucks': { title: 'Digital Fleet', page: matcher('digital-fleet-truck') },
    'integrations.geotab-vehicle-matcher': { title: 'Geotab', page: matcher('geotab-vehicle') },
    'integrations.gps-insight-vehicle-matcher': {
      title: 'GPS Insight',
      page: matcher('gps-insight-vehicle'),
    },
    'integrations.verizon-reveal-vehicle-matcher': {
      title: 'Verizon Reveal',
      page: matcher('verizon-reveal-vehicle'),
    },
    'integrations.keep-truckin': {
      title: 'Keep Truckin',
      layout: () => import('./screens/keep-truckin.view'),
      redirect: '~integrations.keep-truckin.vehicle-matcher',
    },
    'integrations.keep-truckin.vehicle-matcher': { title: 'Vehicles', page: matcher('keep-truckin-vehicle') },
    'integrations.keep-truckin.user-matcher': { title: 'Users', page: matcher('keep-truckin-user') },
    'integrations.samsara-vehicle-matcher': { title: 'Samsara', page: unavailable('samsaraVehicles') },
    'integrations.teletrac-navman-vehicle-matcher': {
      title: 'Teletrac Navman',
      page: unavailable('teletracNavmanVehicles'),
    },
    'integrations.tenna-vehicle-matcher': { title: 'Tenna', page: unavailable('tennaVehicles') },
    'integrations.site-events': { title: 'Site Events', page: () => import('./screens/site-events.view') },

    // Some old links still lead to these addresses.
    'digital-fleet-trucks': { redirect: '~integrations.digital-fleet-trucks' },
    'geotab-vehicle-matcher': { redirect: '~integrations.geotab-vehicle-matcher' },
    'gps-insight-vehicle-matcher': { redirect: '~integrations.gps-insight-vehicle-matcher' },
    'keep-truckin': { redirect: '~integrations.keep-truckin' },
    'keep-truckin.user-matcher': { redirect: '~integrations.keep-truckin.user-matcher' },
    'keep-truckin.vehicle-matcher': { redirect: '~integrations.keep-truckin.vehicle-matcher' },
    'samsara-vehicle-matcher': { redirect: '~integrations.samsara-vehicle-matcher' },
    'site-events': { redirect: '~integrations.site-events' },
    'teletrac-navman-vehicle-matcher': { redirect: '~integrations.teletrac-navman-vehicle-matcher' },
  }),

  mount(MATERIAL_SUPPLIER, {
    integrations: {
      title: 'Integrations',
      page: () => import('./screens/supplier-integrations.view'),
      sidebar: { group: 'Administration', icon: 'link' },
    },
  }),
];

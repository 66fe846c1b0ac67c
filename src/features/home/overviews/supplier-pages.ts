import type { Attachment, SidebarEntry } from '@core/router/tree/mount';

const ENTRIES: Record<string, SidebarEntry> = {
  profile: { title: 'Profile', icon: 'material-supplier', isMain: true },
  'inventory-estimate-dashboard': {
    group: 'Reports',
    icon: 'chart-bar',
    inlineLabel: { label: 'BETA', expiresAfter: '2024-11-30' },
  },
  'raw-material-inventory': { group: 'Reports', icon: 'mountain' },
  'material-site-material-type-inventory-forecast': {
    // The former title of the page. Its former address still leads here.
    altTitles: ['Inventory Forecast'],
    group: 'Reports',
    icon: 'calculator',
  },
  monitor: { group: 'Activity' },
  'material-transactions': { altTitles: ['Material Transactions'], group: 'Activity', isMain: true },
  plans: { group: 'Activity', icon: 'job-production-plan', isMain: true },
  schedule: { group: 'Activity', icon: 'calendar-days' },
  'material-demand-forecast': { group: 'Activity', icon: 'analytics' },
  'material-site-reading-material-types': { group: 'Activity', icon: 'material-type', rights: ['isAdmin'] },
  'material-purchase-orders': { group: 'Activity', icon: 'purchase-order' },
  management: { group: 'Activity', icon: 'action-item' },
  'management.incidents.subscriptions': { group: 'Administration', icon: 'bell' },
  'material-sites': { group: 'Administration' },
  'material-types': { group: 'Administration' },
  'unmanaged-jobs-creator': { group: 'Administration', icon: 'magic', rights: ['isAdmin'] },
  'material-type-conversions': { group: 'Administration', icon: 'material-type' },
  'base-materials-requiring-mix-design': { group: 'Administration', icon: 'material-type' },
  memberships: { group: 'Administration' },
};

/** A material supplier's sidebar, in this order. Each entry shows once a feature serves its route. */
export const SUPPLIER_PAGES: Record<string, Attachment> = Object.fromEntries(
  Object.entries(ENTRIES).map(([route, entry], order) => [route, { sidebar: { ...entry, order } }]),
);

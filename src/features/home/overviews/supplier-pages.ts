import type { Attachment } from '@core/router/tree/mount';

/** A material supplier's sidebar. Each entry shows once a feature serves its route. */
export const SUPPLIER_PAGES: Record<string, Attachment> = {
  profile: { sidebar: { title: 'Profile', icon: 'material-supplier', isMain: true } },
  'inventory-estimate-dashboard': {
    sidebar: {
      group: 'Reports',
      icon: 'chart-bar',
      inlineLabel: { label: 'BETA', expiresAfter: '2024-11-30' },
    },
  },
  'raw-material-inventory': { sidebar: { group: 'Reports', icon: 'mountain' } },
  'material-site-material-type-inventory-forecast': {
    // The page's former address forwards to it.
    sidebar: { altTitles: ['Inventory Forecast'], group: 'Reports', icon: 'calculator' },
  },
  monitor: { sidebar: { group: 'Activity' } },
  'material-transactions': {
    sidebar: { altTitles: ['Material Transactions'], group: 'Activity', isMain: true },
  },
  plans: { sidebar: { group: 'Activity', icon: 'job-production-plan', isMain: true } },
  schedule: { sidebar: { group: 'Activity', icon: 'calendar-days' } },
  'material-demand-forecast': { sidebar: { group: 'Activity', icon: 'analytics' } },
  'material-site-reading-material-types': {
    sidebar: { group: 'Activity', icon: 'material-type', rights: ['isAdmin'] },
  },
  'material-purchase-orders': { sidebar: { group: 'Activity', icon: 'purchase-order' } },
  management: { sidebar: { group: 'Activity', icon: 'action-item' } },
  'management.incidents.subscriptions': {
    sidebar: { group: 'Administration', icon: 'bell' },
  },
  'material-sites': { sidebar: { group: 'Administration' } },
  'material-types': { sidebar: { group: 'Administration' } },
  'unmanaged-jobs-creator': { sidebar: { group: 'Administration', icon: 'magic', rights: ['isAdmin'] } },
  'material-type-conversions': { sidebar: { group: 'Administration', icon: 'material-type' } },
  'base-materials-requiring-mix-design': { sidebar: { group: 'Administration', icon: 'material-type' } },
  memberships: { sidebar: { group: 'Administration' } },
};

import { type Filter, resource } from '@demo/engine/resource';
import { containsText } from '@lib/text/search';
import { ORGANIZATION_TYPES } from '@session/navigation/perspectives';

const nameContains: Filter = (row, { text }) => containsText(row.text('name'), text);

const memberFilters = ORGANIZATION_TYPES.map((type): [string, Filter] => [
  `having-${type}-membership-with`,
  (user, { names }) => names(user.many(`${type}-memberships.organization`)),
]);

export const userOptionFilters = resource('users', {
  filters: { ...Object.fromEntries(memberFilters), name: nameContains, 'name-like': nameContains },
  defaultMeta: ['is_driver'],
});

export const supplierOptionFilters = resource('material-suppliers', { filters: { name: nameContains } });

export const siteOptionFilters = resource('material-sites', {
  filters: {
    'is-active-effective': (site, { isTrue }) =>
      (site.text('operating-status') === 'active' &&
        site.one('material-supplier')?.get('is-active') !== false) === isTrue,
  },
});

import { resource } from '@demo/engine/resource';
import { splitCommaList } from '@lib/lists/membership';
import { isObject } from '@lib/values/objects';

export const filterInfos = resource('model-filter-infos', {
  required: ['resource-type'],
  onCreate(info, { filterOptions }) {
    const scope = info.get('scope-filters');
    const filters = splitCommaList([info.get('filter-keys')].flat().join(','));

    info.set({
      options: filterOptions({
        type: info.text('resource-type'),
        scope: isObject(scope) ? scope : {},
        filters,
      }),
    });
  },
});

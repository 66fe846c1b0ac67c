import type { Row } from '@demo/database/row';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { formatPhoneNumber } from '@lib/text/format-phone-number';
import { containsText } from '@lib/text/search';

const isUnused = (site: Row) => site.many('jobs').length === 0;

export const jobSites = resource('job-sites', {
  filters: {
    q: (site, { text }) => ['name', 'address'].some((key) => containsText(site.text(key), text)),
  },
  computed: {
    'can-delete': isUnused,
    'phone-number-formatted': (site) => formatPhoneNumber(site.text('phone-number')),
  },
  required: ['name', 'address', 'customer'],

  validate(site) {
    const others = site
      .one('customer')
      ?.many('job-sites')
      .filter(({ id }) => id !== site.id);

    if (others?.some((other) => other.text('name') === site.text('name')))
      throw invalid({ name: 'must be unique per customer' });
  },

  onCreate: (site) => site.set({ broker: site.one('customer')?.one('broker') }),

  onDelete(site) {
    if (!isUnused(site)) throw invalid('A job site with plans cannot be deleted. Make it inactive instead.');
  },
});

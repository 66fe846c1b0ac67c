import { resource } from '@demo/engine/resource';
import { containsText } from '@lib/text/search';

export const memberSearch = resource('customer-memberships', {
  filters: { q: (membership, { text }) => containsText(membership.one('user')?.text('name') ?? '', text) },
});

import { resource } from '@demo/engine/resource';
import { containsText } from '@lib/text/search';

export const userListFilters = resource('users', {
  filters: {
    'email-address-like': (user, { text }) => containsText(user.text('email-address'), text),
    'mobile-number': (user, { text }) =>
      containsText(user.text('mobile-number'), text.replaceAll(/\D/g, '') || text),
    'is-available-for-question-assignment': (user, { isTrue }) => user.flag('is-admin') === isTrue,
  },
});

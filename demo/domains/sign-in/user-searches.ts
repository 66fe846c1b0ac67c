import { resource } from '@demo/engine/resource';
import { userWithContact } from './login-codes';

export const userSearches = resource('user-searches', {
  required: ['contact-method', 'contact-value'],

  onCreate(search, { db }) {
    const user = userWithContact(db, search.text('contact-value'));
    const isOffered =
      user &&
      (!search.flag('only-admin-or-member') || user.flag('is-admin') || user.many('memberships').length > 0);

    search.set({ 'matching-user': isOffered ? user : null });
  },
});

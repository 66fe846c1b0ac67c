/*
 * Adds a driver filter to users; comparing with `isTrue` lets a false value select the
 * non-drivers.
 */
import { resource } from '@demo/engine/resource';
import { TITLES } from '../people/members';

export const watchedDrivers = resource('users', {
  filters: {
    'is-driver': (user, { isTrue }) =>
      user.many('trucker-memberships').some((membership) => membership.text('title') === TITLES.driver) ===
      isTrue,
  },
});

import { resource } from '@demo/engine/resource';

export const defaultContacts = resource('organizations', {
  linkOnly: ['default-operations-contact', 'default-financial-contact', 'default-dispatch-contact'],
});

import { expect, test } from 'vitest';
import { getForemenFromContacts } from './contact';

test('a foreman has exactly that word in the type', () => {
  const contacts = ['Site Foreman', 'Foremanship', 'foreman', null].map((type) => ({ contact_type: type }));

  expect(getForemenFromContacts(contacts)).toEqual([{ contact_type: 'Site Foreman' }]);
});

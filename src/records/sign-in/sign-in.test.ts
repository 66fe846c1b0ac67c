import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

const NO_CONTACT = 'Must be a phone number or email address';

test.each([
  ['dale@example.com', []],
  ['(630) 555-0101', []],
  ['dale@localhost', [NO_CONTACT]],
  ['dale@example.c', [NO_CONTACT]],
  ['gone@example.com', ['Must be related to an existing user']],
])('asking for a code for %s', async (contactMethod, messages) => {
  const { store } = await startServices({ as: null });
  const request = store.create('login-code-request', {
    contactMethod,
    contactMethodsNotFound: ['gone@example.com'],
  });

  expect(request.validations.messages).toEqual(messages);
});

test('a code has four to six digits', async () => {
  const { store } = await startServices({ as: null });
  const messagesFor = (code: string) => store.create('login-code-redemption', { code }).validations.messages;

  expect(['0012', '123456'].flatMap(messagesFor)).toEqual([]);
  for (const code of ['123', '1234567', '12a4'])
    expect(messagesFor(code)).toEqual(['Code must be 4-6 digits']);
});

test('the contact of a password login must fit its method', async () => {
  const { store } = await startServices({ as: null });
  const login = store.create('password-login', {
    contactMethod: 'email_address',
    contactValue: '630-555-0101',
    password: 'x',
  });
  expect(login.validations.messages).toEqual(['Must be formatted as a valid email address']);

  login.contactMethod = 'mobile_number';
  expect(login.validations.isValid).toBe(true);
});

import { DemoServer } from '@demo/server/demo-server';
import { seededCompany } from '@testing/seeded-company';
import { expect, it } from 'vitest';

it('signs in by code, until the token is revoked', async () => {
  const server = new DemoServer(seededCompany(), { loginCode: '4321' });

  const create = async (type: string, attributes: object, token = '') => {
    const body = JSON.stringify({ data: { type, attributes } });
    const headers = { authorization: `Bearer ${token}` };
    const response = await (
      await server.fetch(`https://server.test/v1/${type}`, { method: 'POST', headers, body })
    ).json();
    return response.data?.attributes ?? response.errors[0];
  };
  const request = (contact: string) =>
    create('login-code-requests', { 'contact-method': contact, 'device-id': 'a' });
  const redeem = (code: string, device = 'a') =>
    create('login-code-redemptions', { code, 'device-id': device });
  const whoIs = (token: string) =>
    server.fetch('https://server.test/v1/users/me', { headers: { authorization: `Bearer ${token}` } });

  expect(await request('nobody@example.com')).toMatchObject({ result: 'not_sent' });
  expect(await redeem('4321')).toMatchObject({ status: '422' });

  expect(await request('(312) 555-0102')).toMatchObject({ result: 'sent' });
  expect(await redeem('123456')).toMatchObject({ status: '422' });
  expect(await redeem('4321', 'another device')).toMatchObject({ status: '422' });

  const { 'auth-token': token } = await redeem('4321');
  const { data: user } = await (await whoIs(token)).json();
  expect(user.attributes['email-address']).toBe('planner@example.com');
  expect((await whoIs(token.replace(/^\d+/, '1'))).status).toBe(401);

  await create('user-auth-token-resets', { 'user-id': user.id }, token);
  expect((await whoIs(token)).status).toBe(401);
});

import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { NavHierarchy } from '../navigation/nav-hierarchy';
import { Theme } from './theme';

test("while a customer is on its way, its branch's logo is not asked for", async () => {
  const { app, store, demo, networkIdle } = await startServices();
  const nav = app.use(NavHierarchy);
  nav.branch = await store.find('broker', '1');
  nav.customerId = '1';
  expect(app.use(Theme).logoSvg).toBeTruthy();

  nav.customer = await store.find('customer', '1');
  expect(app.use(Theme).logoSvg).toBeTruthy();
  await networkIdle();

  const logos = demo.requests.map(({ address }) => address).filter((address) => address.includes('logo_svg'));
  expect(logos).toEqual(['/v1/customers/1?meta[customer]=logo_svg']);
});

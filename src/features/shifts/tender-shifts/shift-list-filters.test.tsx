import { Route } from '@core/router/route';
import { routeView } from '@core/router/route-view';
import { mount } from '@core/router/tree/mount';
import { CUSTOMER } from '@session/navigation/perspectives';
import { screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { ListFilters } from '@ui/filters/list-filters';
import { expect, test } from 'vitest';
import { SHIFT_LIST_FILTERS } from './shift-list-filters';

class ListRoute extends Route {
  override screen = this.screenState(filteredScreen(SHIFT_LIST_FILTERS));
}

const ListView = routeView(ListRoute, (props) => <ListFilters screen={props.screen} />);

test('a job site is picked by its address if another has the same name, and clearing the dates clears a single day too', async () => {
  const { user, demo, router } = await startApp({
    mounts: [mount(CUSTOMER, { offers: () => Promise.resolve({ ListView }) })],
    at: '/browse/branches/1/customers/1/offers?shift-start-date=2026-06-10',
    prepare: ({ db }) =>
      void db.add('job-sites', {
        name: db.get('job-sites', 1).text('name'),
        address: '1 Zinnia Way',
        customer: 1,
      }),
  });

  const site = demo.db.get('job-sites', 1);
  await pickOption(user, /Job site/i, `${site.text('name')} ${site.text('address')}`);
  await user.click(screen.getByRole('button', { name: /Clear Shifts starting/i }));

  await waitFor(() => expect(router.current?.query).toEqual({ 'job-site': '1' }));
});

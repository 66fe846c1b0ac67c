import { Route } from '@core/router/route';
import { routeView } from '@core/router/route-view';
import { emptyPage, mount } from '@core/router/tree/mount';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { BackTransition } from '@data/loading/back-transition';
import { Internet } from '@platform/network/internet';
import type { StandInInternet } from '@platform/network/stand-in-internet';
import { Container, fullWidth, maxWidth } from '@session/layout/container';
import { pageTitle, TitleBar } from '@session/layout/title-bar';
import { UrlOpener } from '@session/navigation/url-opener';
import { SetTitleBar } from '@spare/layout/set-title-bar';
import { act, screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startApp } from '@testing/start-app';
import { describe, expect, test, vi } from 'vitest';
import { wayUp } from './frame/way-up';

class QuarriesRoute extends Route {
  override behaviours = [maxWidth(1700)];
}

class QuarryListRoute extends Route {
  override modelTask = task(this, function* () {
    yield* sleep(100);
  });
}

class QuarryRoute extends Route {
  override behaviours = [
    pageTitle(
      () => `Quarry #${Object.values(this.params).join()}`,
      () => 'North Pit',
    ),
    fullWidth(),
  ];
}

const QuarryView = routeView(QuarryRoute, () => <SetTitleBar actionLabel="Edit" />);

const quarries = mount('', {
  quarries: {
    title: 'Quarries',
    layout: () => Promise.resolve(QuarriesRoute),
    page: () => Promise.resolve(QuarryListRoute),
  },
  'quarries.show': () => Promise.resolve(QuarryView),
  gravel: emptyPage,
});

async function start(address: string, shortLinkTarget?: string) {
  const started = await startApp({
    at: address,
    mounts: [quarries],
    configuration: {
      host: 'https://server.example.com',
      shortLinks: { storeUrl: 'https://links.test', clientHost: 'app.example.com', domain: 'example.com' },
    },
    provide(app) {
      const internet = app.use(Internet) as StandInInternet;
      internet.respond = () =>
        shortLinkTarget
          ? new Response(null, { headers: { 'x-amz-website-redirect-location': shortLinkTarget } })
          : new Response(null, { status: 404 });
    },
  });

  const after = (action: () => unknown) =>
    act(async () => {
      await action();
      await started.router.settled();
    });

  return { ...started, after };
}

test('titles, the way up and the width follow the active routes', async () => {
  const { app, router, after } = await start('/quarries/4');
  const titleBar = app.use(TitleBar);

  expect(document.title).toBe('Quarry #4 | Quarries | Ovan');
  expect(screen.getByRole('navigation', { name: 'Breadcrumbs' })).toHaveTextContent(/Quarries\s*North Pit$/);
  expect([wayUp(app).at(-1)?.label, titleBar.properties.actionLabel]).toEqual(['Quarries', 'Edit']);
  expect(app.use(Container).maxWidth).toBe(3000);

  await after(() => router.visit('/quarries/5'));
  expect(titleBar.title).toBe('Quarry #5');

  await after(() => router.visit('/quarries'));
  expect([titleBar.title, wayUp(app).at(-1)?.label, titleBar.properties]).toEqual(['Quarries', 'Home', {}]);
  expect(app.use(Container).maxWidth).toBe(1700);

  await after(() => router.visit('/gravel'));
  expect(app.use(Container).maxWidth).toBe(1560);
});

test('Back restores the scroll position once the list has loaded; a link opens at the top', async () => {
  const { app, router, after } = await start('/quarries');
  vi.spyOn(document.documentElement, 'scrollHeight', 'get').mockReturnValue(5000);
  window.scrollTo(0, 900);

  await after(() => router.visit('/quarries/4'));
  expect(window.scrollY).toBe(0);

  await after(() => router.back());
  expect(app.use(BackTransition).hasBackTransition).toBe(true);
  await waitFor(() => expect(window.scrollY).toBe(900));

  await after(() => router.visit('/quarries/4'));
  await after(() => router.visit('/quarries'));
  expect(app.use(BackTransition).hasBackTransition).toBe(false);
  expect(window.scrollY).toBe(0);
});

describe('links from outside', () => {
  test('an unknown address is shown and reported', async () => {
    const { errorReports } = await start('/no/such/page');

    expect(screen.getByRole('heading', { name: 'Page Not Found' })).toBeVisible();
    expect(errorReports.reports).toMatchObject([{ message: 'route not found. attemptedURL: no/such/page' }]);
  });

  test('an address whose "#" was encoded still opens', async () => {
    const { router, errorReports } = await start('/%23/quarries%2F4');

    expect(router.current?.address).toBe('/quarries/4');
    expect(errorReports.reports).toEqual([]);
  });

  test.each(['abc', 'u/abc'])('the short link %s opens its screen', async (slug) => {
    const { router, internet } = await start(`/to/${slug}`, 'https://app.example.com/#/quarries/4');

    await waitFor(() => expect(router.current?.address).toBe('/quarries/4'));
    expect(internet.requests).toMatchObject([{ address: 'https://links.test/u/abc' }]);
  });

  test('a short link that stood in a text asks the assistant nothing, from wherever it is followed', async () => {
    const { app, router, after } = await start(
      '/to/abc?isDraft=true',
      'https://app.example.com/#/hey-brivo?content=Hi',
    );
    const draft = '/hey-brivo?content=Hi&isDraft=true';
    await waitFor(() => expect(router.current?.address).toBe(draft));

    await after(() => router.visit('/quarries/4'));
    await after(() =>
      app.use(UrlOpener).openURLTask.perform('https://app.example.com/#/to/abc?isDraft=true'),
    );
    expect(router.current?.address).toBe(draft);
  });

  test.each(['.\t./x', '..?/x', '..#/x', '../x'])(
    'the slug %j cannot leave the short links',
    async (slug) => {
      const { app, internet, after } = await start('/quarries/4', undefined);

      await after(() => app.use(UrlOpener).openURLTask.perform(`https://app.example.com/#/to/${slug}`));
      const paths = internet.requests.map(({ address }) => new URL(address).pathname);
      expect(paths.filter((path) => !path.startsWith('/u/'))).toEqual([]);
    },
  );

  test.each([
    ['https://staging-app.example.com/#/quarries/4', "Couldn't follow that link."],
    ['javascript:alert(1)', "Couldn't follow that link"],
    [undefined, "Couldn't follow that link"],
  ])('a short link to %s is refused', async (target, message) => {
    const { app, page, router } = await start('/to/abc', target);

    await waitFor(() => expect(flashTexts(app)).toEqual([message]));
    await waitFor(() => expect(router.current?.name).not.toBe('to'));
    expect(page.address).toBe('https://client.test/');
  });

  test('an outside target replaces the page, but opens beside it from a notification', async () => {
    const target = 'https://app.example.com.elsewhere.test/#/now';
    const { app, page, after } = await start('/to/abc', target);
    await waitFor(() => expect(page.address).toBe(target));

    await after(() => app.use(UrlOpener).openURLTask.perform('https://app.example.com/#/to/abc'));
    expect(page.opened).toMatchObject([{ address: target }]);
  });
});

import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { ServerFetch } from '../server/server-fetch';
import { DirectionsServiceProxy } from './directions-service-proxy';
import { DistanceCalculator } from './distance-calculator';
import { GoogleMapsService } from './google-maps-service';
import { routeQuery, type RouteRequest } from './route-query';

const PATH = '/google/maps/directions';
const origin = { lat: 41.7, lng: -87.9 };
const destination = { lat: 41.8, lng: -87.7 };
const siteAt = (latitude: number) => ({ addressLatitude: String(latitude), addressLongitude: '-87.8' });

async function responding(body: string) {
  class Scripted extends ServerFetch {
    override fetch = async () => new Response(body, { status: 500 });
  }
  const { app } = await startServices({
    provide: (app) => app.provide(ServerFetch, () => new Scripted(app)),
  });
  return app;
}

function responseWith(leg: object): string {
  const bounds = { northeast: destination, southwest: origin };
  return JSON.stringify({ status: 'OK', routes: [{ bounds, legs: [{ steps: [], ...leg }] }] });
}

test.each<[Partial<RouteRequest>, string]>([
  [{ alternatives: false, optimizeWaypoints: true, waypoints: [{ location: { lat: 1 } }] }, ''],
  [{ alternatives: true }, '&alternatives=true'],
  [
    {
      optimizeWaypoints: true,
      waypoints: [{ location: { lat: 1, lng: 2 }, stopover: true }, { location: { lat: 3, lng: 4 } }],
    },
    '&waypoints=optimize:true|1,2|via:3,4',
  ],
])('writes the request %j', (options, rest) => {
  expect(decodeURIComponent(String(routeQuery({ origin, destination, ...options })))).toBe(
    `origin=41.7,-87.9&destination=41.8,-87.7&mode=DRIVING${rest}`,
  );
});

test('a route has a leg for each stopover, and its line', async () => {
  const { app } = await startServices();
  const stop = { lat: 41.9, lng: -87.8 };
  const waypoints = [{ location: stop, stopover: true }];
  const { routes } = await app.use(DirectionsServiceProxy).route({ origin, destination, waypoints });

  expect(routes[0]?.path).toEqual([origin, stop, stop, destination]);
  expect(routes[0]?.bounds).toEqual({ north: 41.9, south: 41.7, east: -87.7, west: -87.9 });
});

test('instructions cannot run scripts', async () => {
  const step = { polyline: { points: '' }, html_instructions: 'Turn <b onclick="steal()">left</b>' };
  const app = await responding(responseWith({ steps: [step] }));
  const { routes } = await app.use(DirectionsServiceProxy).route({ origin, destination });

  expect(routes[0]?.legs[0]?.steps[0]?.instructions).toBe('Turn <b>left</b>');
});

test.each([
  [responseWith({ duration: { value: 1800 }, distance: { value: 900 } }), 33, 900],
  [responseWith({ duration: { value: 1800 }, duration_in_traffic: { value: 54 } }), 1, null],
  ['{"status":"ZERO_RESULTS"}', 0, null],
  ['<html>', 0, null],
])('truck minutes and metres of %s', async (body, minutes, meters) => {
  const maps = (await responding(body)).use(GoogleMapsService);
  const points = [
    { latitude: '41.7', longitude: '-87.9' },
    { latitude: 41.8, longitude: -87.7 },
  ] as const;

  expect(await maps.getDrivingTime(...points)).toBe(minutes);
  expect(await maps.getDistance(...points)).toBe(meters);
});

test('a pair of sites is asked for until there is a response, and then never again', async () => {
  const { app, demo } = await startServices();
  const calculator = app.use(DistanceCalculator);
  const pair = [siteAt(41.7), siteAt(41.8)] as const;

  demo.faults.add({ path: PATH, status: 503, times: 1 });
  expect(await calculator.getDirections(...pair)).toBeNull();

  const [abandoned, awaited] = [calculator.getDirections(...pair), calculator.getDirections(...pair)];
  abandoned.cancel();
  expect((await awaited)?.distance).toBe(13_899);
  expect(await calculator.getDrivingMinutes(...pair)).toBeCloseTo(14.5, 1);
  expect(await calculator.getMiles(...pair)).toBeCloseTo(8.6, 1);
  expect(await calculator.getDirections(pair[0], {})).toBeNull();

  expect(demo.requests).toHaveLength(2);
});

import { Weather } from '@platform/weather/weather';
import { act, screen } from '@testing-library/react';
import { freezeTime, settled } from '@testing/platform-app';
import { renderKit } from '@testing/render-kit';
import { expect, test, vi } from 'vitest';
import { ShiftWeather } from './shift-weather';

const SITE = { addressLatitude: 41.8, addressLongitude: -88.3 };

test.each([
  ['tomorrow', '2026-06-02T12:00Z', { requests: 1, hours: 15 }],
  ['in five days', '2026-06-06T08:00Z', { requests: 0, hours: 0 }],
  ['eleven hours ago', '2026-05-31T21:00Z', { requests: 0, hours: 0 }],
])('a start %s', async (_, start, expected) => {
  freezeTime(new Date('2026-06-01T08:00Z'));
  const { app, rerender } = renderKit(null);
  const request = vi.spyOn(app.use(Weather), 'hourlyForecast');

  rerender(<ShiftWeather site={SITE} startAt={new Date(start)} timeZoneId="utc" />);
  await act(settled);

  expect({ requests: request.mock.calls.length, hours: screen.queryAllByRole('listitem').length }).toEqual(
    expected,
  );
});

test('the hours of an earlier start do not stand under a new one', async () => {
  freezeTime(new Date('2026-06-01T08:00Z'));
  const weatherAt = (start: string) => (
    <ShiftWeather site={SITE} startAt={new Date(start)} timeZoneId="utc" />
  );
  const { app, rerender } = renderKit(weatherAt('2026-06-02T12:00Z'));
  await act(settled);
  expect(screen.getByRole('list')).toBeVisible();

  vi.spyOn(app.use(Weather), 'hourlyForecast').mockReturnValue(new Promise(() => {}));
  rerender(weatherAt('2026-06-03T12:00Z'));
  await act(settled);
  expect(screen.queryByRole('list')).toBeNull();
});

test('an open page shows the new forecast each hour, and keeps the last one if none can be had', async () => {
  freezeTime(new Date('2026-06-01T08:00Z'));
  const { app } = renderKit(
    <ShiftWeather site={SITE} startAt={new Date('2026-06-01T12:00Z')} timeZoneId="utc" />,
  );
  await act(settled);
  const [hour] = await app.use(Weather).hourlyForecast(0, 0);
  const forecast = vi.spyOn(app.use(Weather), 'hourlyForecast');
  const passHour = async () => {
    await act(() => vi.advanceTimersByTimeAsync(60 * 60_000));
    return screen.queryAllByText('83%').length;
  };

  forecast.mockResolvedValue(
    hour ? [{ ...hour, dt: Date.parse('2026-06-01T14:00Z') / 1000, chanceOfPrecipitation: 0.83 }] : [],
  );
  expect(await passHour()).toBe(1);
  forecast.mockRejectedValue(new Error('Out of order'));
  expect(await passHour()).toBe(1);
});

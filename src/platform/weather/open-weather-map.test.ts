import { platformApp } from '@testing/platform-app';
import { expect, test } from 'vitest';
import { OpenWeatherMap } from './open-weather-map';
import { Weather } from './weather';

test('asks for the hourly forecast in imperial units', async () => {
  const { app, internet } = platformApp({ configuration: { 'open-weather-map': 'KEY' } });
  const weather = [{ main: 'Rain', description: 'light rain' }];
  internet.respond = () => Response.json({ list: [{ dt: 5, main: { temp: 71 }, pop: 0.4, weather }] });

  expect(await new OpenWeatherMap(app).hourlyForecast(41.5, -87.25)).toMatchObject([
    { dt: 5, temperature: 71, chanceOfPrecipitation: 0.4, condition: 'Rain' },
  ]);
  expect(internet.requests[0]?.address).toBe(
    'https://pro.openweathermap.org/data/2.5/forecast/hourly?units=imperial&lat=41.5&lon=-87.25&appid=KEY',
  );
});

test('production without a key shows no made-up weather', async () => {
  const { app } = platformApp({ configuration: { environment: 'production' } });

  expect(await app.use(Weather).hourlyForecast(41.5, -87.25)).toEqual([]);
});

import { Configuration } from '../configuration/configuration';
import { ExternalServiceLogger } from '../error-reports/external-service-logger';
import { Internet } from '../network/internet';
import { Weather, type HourlyForecast } from './weather';

const ADDRESS = 'https://pro.openweathermap.org/data/2.5/forecast/hourly';

interface Entry {
  dt: number;
  main: { temp: number };
  wind?: { speed: number };
  pop?: number;
  weather?: { main: string; description: string }[];
}

export class OpenWeatherMap extends Weather {
  async hourlyForecast(latitude: number, longitude: number, signal?: AbortSignal): Promise<HourlyForecast[]> {
    const query = new URLSearchParams({
      units: 'imperial',
      lat: String(latitude),
      lon: String(longitude),
      appid: this.use(Configuration)['open-weather-map'] ?? '',
    });

    this.use(ExternalServiceLogger).log('OpenWeatherMap', 'hourly forecast', { latitude, longitude });
    const response = (await this.use(Internet).fetchJson(`${ADDRESS}?${query}`, { signal })) as {
      list?: Entry[];
    };

    return (response.list ?? []).map(({ dt, main, wind, pop, weather }) => ({
      dt,
      temperature: main.temp,
      windSpeed: wind?.speed ?? 0,
      chanceOfPrecipitation: pop ?? 0,
      condition: weather?.[0]?.main ?? '',
      description: weather?.[0]?.description ?? '',
    }));
  }
}

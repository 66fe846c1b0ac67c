import { Service } from '@core/services/service';

export interface HourlyForecast {
  /** Seconds since the epoch. */
  dt: number;
  /** Degrees Fahrenheit. */
  temperature: number;
  /** Miles an hour. */
  windSpeed: number;
  /** From 0 to 1. */
  chanceOfPrecipitation: number;
  /** "Clear", "Clouds", "Rain", "Drizzle", "Snow", "Thunderstorm", "Fog" and a few more. */
  condition: string;
  description: string;
}

export abstract class Weather extends Service {
  /** The coming four days at a place, hour by hour. */
  abstract hourlyForecast(
    latitude: number,
    longitude: number,
    signal?: AbortSignal,
  ): Promise<HourlyForecast[]>;
}

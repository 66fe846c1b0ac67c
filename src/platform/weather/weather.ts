import { Service } from '@core/services/service';

export interface HourlyForecast {
  /** In seconds since 1970. */
  dt: number;
  /** In degrees Fahrenheit. */
  temperature: number;
  /** In miles an hour. */
  windSpeed: number;
  /** From 0 to 1. */
  chanceOfPrecipitation: number;
  /** "Clear", "Clouds", "Rain", "Drizzle", "Snow", "Thunderstorm", "Fog" or another one. */
  condition: string;
  description: string;
}

export abstract class Weather extends Service {
  /** Returns the weather at a place for the next four days, hour by hour. */
  abstract hourlyForecast(
    latitude: number,
    longitude: number,
    signal?: AbortSignal,
  ): Promise<HourlyForecast[]>;
}

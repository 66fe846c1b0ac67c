import { Clock } from '../clock/clock';
import { Configuration } from '../configuration/configuration';
import { Weather, type HourlyForecast } from './weather';

const HOURS = 96;
const SECONDS_PER_HOUR = 3600;

/** Made-up weather for development and tests. Never use it in production, because crews plan their day by the weather. */
export class StandInWeather extends Weather {
  async hourlyForecast(_latitude: number, longitude: number): Promise<HourlyForecast[]> {
    if (!['development', 'test'].includes(this.use(Configuration).environment)) return [];

    const firstHour = Math.ceil(this.use(Clock).now().getTime() / 1000 / SECONDS_PER_HOUR);
    return Array.from({ length: HOURS }, (_, index) => forecastFor(firstHour + index, longitude));
  }
}

function forecastFor(hour: number, longitude: number): HourlyForecast {
  const solarHour = hour + longitude / 15;
  const warmth = Math.cos(((solarHour - 15) / 24) * 2 * Math.PI);
  const cloudiness = (Math.sin(hour / 7) + 1) / 2;

  return {
    dt: hour * SECONDS_PER_HOUR,
    temperature: Math.round(64 + 11 * warmth - 4 * cloudiness),
    windSpeed: Math.round(4 + 9 * cloudiness),
    chanceOfPrecipitation: Math.round(cloudiness ** 4 * 8) / 10,
    ...skyFor(cloudiness),
  };
}

function skyFor(cloudiness: number) {
  if (cloudiness > 0.93) return { condition: 'Rain', description: 'light rain' };
  if (cloudiness > 0.5) return { condition: 'Clouds', description: 'scattered clouds' };
  return { condition: 'Clear', description: 'clear sky' };
}

import { useApp } from '@core/services/use-service';
import type { ComputedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { fromPromise } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { formatInZone } from '@lib/dates/format-in-zone';
import type { Zone } from '@lib/dates/zone';
import { isBlank } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { type HourlyForecast, Weather } from '@platform/weather/weather';
import { Icon } from '@ui/icons/icon';
import { cn } from '@ui/theme/cn';
import {
  Cloud,
  CloudDrizzle,
  CloudFog,
  CloudLightning,
  CloudRain,
  CloudSnow,
  type LucideIcon,
  Sun,
} from 'lucide-react';
import { observer } from 'mobx-react-lite';

const HOUR_MS = 3_600_000;

const ICONS: Record<string, LucideIcon> = {
  Clear: Sun,
  Drizzle: CloudDrizzle,
  Fog: CloudFog,
  Rain: CloudRain,
  Snow: CloudSnow,
  Thunderstorm: CloudLightning,
};

/** Whether a moment lies strictly within some hours before and after a start. */
function isAround(moment: number, startAt: Date, hoursBefore: number, hoursAfter: number): boolean {
  const hours = (moment - startAt.getTime()) / HOUR_MS;

  return hours > -hoursBefore && hours < hoursAfter;
}

interface ShiftWeatherProps {
  site:
    | { addressLatitude?: number | string | null; addressLongitude?: number | string | null }
    | null
    | undefined;
  startAt: Date | null | undefined;
  timeZoneId: Zone;
}

/** The hourly forecast at a site over a working day. It shows nothing when there is none to be had. */
export const ShiftWeather = observer(function ShiftWeather({ site, startAt, timeZoneId }: ShiftWeatherProps) {
  const app = useApp();
  const [latitude, longitude] = [site?.addressLatitude, site?.addressLongitude];

  const load: ComputedTask<HourlyForecast[]> = useComputedTask(
    [latitude, longitude, startAt?.getTime()],
    function* (): Flow<HourlyForecast[]> {
      if (!startAt || isBlank(latitude) || isBlank(longitude)) return [];
      if (!isAround(app.use(Clock).now().getTime(), startAt, 4 * 24, 11)) return [];

      try {
        const hours = yield* fromPromise((signal) =>
          app.use(Weather).hourlyForecast(Number(latitude), Number(longitude), signal),
        );
        return hours.filter(({ dt }) => isAround(dt * 1000, startAt, 2, 14));
      } catch {
        // The page works without the weather, so a failure shows nothing new.
        return load.current.value ?? [];
      }
    },
  );
  // Whether it will rain at noon is better known at ten than at six. The page may hang on a wall, so this needs no touch.
  useRefreshWhileShown(load, { every: HOUR_MS, isGated: false });
  const { value: forecasts } = load.current;

  if (!forecasts?.length) return null;

  return (
    <ol
      aria-label="Hourly forecast"
      className="grid grid-cols-[repeat(auto-fill,minmax(3.25rem,1fr))] gap-y-3 px-2 py-3 text-xs"
    >
      {forecasts.map(({ dt, condition, description, temperature, chanceOfPrecipitation }) => (
        <li key={dt} className="flex flex-col items-center gap-1">
          <span className="text-ink-subtle">{formatInZone(new Date(dt * 1000), 'h A', timeZoneId)}</span>
          <Icon name={ICONS[condition] ?? Cloud} size="lg" label={description} className="text-ink-muted" />
          <span className="text-sm font-medium">{Math.round(temperature)}°</span>
          <span
            title="Chance of precipitation"
            data-tone="blue"
            className={cn(chanceOfPrecipitation >= 0.3 ? 'font-medium text-tone-ink' : 'text-ink-subtle')}
          >
            {Math.round(chanceOfPrecipitation * 100)}%
          </span>
        </li>
      ))}
    </ol>
  );
});

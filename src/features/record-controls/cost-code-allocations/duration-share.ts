import { padTwoDigits } from '@lib/numbers/number-texts';

/** Returns a share as a duration: a quarter of 600 minutes is "02:30". */
export function durationOfShare(share: number, totalMinutes: number): string {
  const minutes = Math.round(share * totalMinutes);

  return `${padTwoDigits(Math.floor(minutes / 60))}:${padTwoDigits(minutes % 60)}`;
}

/**
 * Returns a duration as a percentage: "1:30" of 600 minutes is 15. Null if the text is no duration, or longer than the total.
 */
export function percentOfDuration(text: string, totalMinutes: number): number | null {
  const [, hours, minutes] = /^(\d*)(?::(\d*))?$/.exec(text.trim()) ?? [];
  if (hours === undefined || totalMinutes <= 0) return null;

  const duration = Number(hours) * 60 + Number(minutes ?? 0);

  return duration <= totalMinutes ? (duration / totalMinutes) * 100 : null;
}

import type { Day } from '@lib/dates/day';
import type { DeveloperTruckerCertification } from '@records/developers/developer-trucker-certification';
import type { SpendTimeCard } from '../records/spend-report';

export interface CertificationCreditLine {
  timeCard: SpendTimeCard;
  date: Day;
  multiplierValue: number;
  costAmount: number;
  creditAmount: number;
}

/**
 * Returns a line for each card whose trucker was certified on the day of its shift. If two certifications overlap, the card counts
 * once.
 */
export function creditLines(
  timeCards: readonly SpendTimeCard[],
  certifications: readonly DeveloperTruckerCertification[],
): CertificationCreditLine[] {
  return timeCards.flatMap((timeCard) => {
    const date = timeCard.jobScheduleShift?.startDate;
    if (!date) return [];

    const certification = certifications.find(
      (each) => each.truckerId === timeCard.truckerId && each.covers(date),
    );
    if (!certification) return [];

    return {
      timeCard,
      date,
      multiplierValue: certification.multiplierFor(timeCard.trailerId),
      costAmount: timeCard.costAmount ?? 0,
      creditAmount: certification.creditFor(timeCard),
    };
  });
}

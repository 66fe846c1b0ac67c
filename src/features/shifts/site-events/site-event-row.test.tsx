import type { SiteEventType } from '@records/shifts/site-event';
import { screen } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { expect, test } from 'vitest';
import { SiteEventBadge } from './site-event-row';

test('an event of a type that came later is named by its key', () => {
  renderKit(<SiteEventBadge type={'refuel_truck' as SiteEventType} />);

  expect(screen.getByText('Refuel Truck')).toBeVisible();
});

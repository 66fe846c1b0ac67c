import { renderKit } from '@testing/render-kit';
import { CHICAGO } from '@testing/zones';
import { scaleTime } from 'd3-scale';
import { expect, it, onTestFinished, vi } from 'vitest';
import { ChartTimeAxis } from './axes';

it.each(['America/Halifax', 'America/Los_Angeles', 'Asia/Kolkata'])(
  'marks full hours of the place, also on the day when its clocks change, for a device in %s',
  (device) => {
    vi.stubEnv('TZ', device);
    onTestFinished(() => void vi.unstubAllEnvs());
    const day = [new Date('2026-11-01T00:00-05:00'), new Date('2026-11-02T00:00-06:00')];

    const { container } = renderKit(
      <svg>
        <ChartTimeAxis
          plot={{ width: 600, height: 100 }}
          xScale={scaleTime(day, [0, 600])}
          timeZoneId={CHICAGO}
        />
      </svg>,
    );
    const texts = [...container.querySelectorAll('text')].map((text) => text.textContent);

    expect(texts.filter(Boolean)).toEqual(['00:00 CDT', '06:00', '12:00', '18:00', '00:00']);
  },
);

import { screen } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { useState } from 'react';
import { expect, test } from 'vitest';
import { PointerLayer } from './pointer-layer';
import { nearest } from './scales';

test('the arrow keys go past points that lie at one position, both ways', async () => {
  const stops = [0, 10, 10, 20];

  function Plot() {
    const [index, setIndex] = useState(-1);

    return (
      <svg>
        <PointerLayer
          plot={{ width: 20, height: 10 }}
          label="Loads"
          {...{ stops, index }}
          valueText={`At ${stops[index]}`}
          onMove={(x) => setIndex(stops.indexOf(nearest(stops, x, (stop) => stop) ?? 0))}
        />
      </svg>
    );
  }

  const { user } = renderKit(<Plot />);
  await user.keyboard('{Tab}{ArrowRight}{ArrowRight}{ArrowRight}');
  expect(screen.getByRole('slider')).toHaveAttribute('aria-valuetext', 'At 20');

  await user.keyboard('{ArrowLeft}{ArrowLeft}');
  expect(screen.getByRole('slider')).toHaveAttribute('aria-valuetext', 'At 0');
});

import { Specimen } from '../gallery/specimen';
import { HUES } from './tone';

const SURFACES = [
  'bg-canvas',
  'bg-surface',
  'bg-raised',
  'bg-sunken',
  'bg-hover',
  'bg-pressed',
  'bg-accent-soft',
];

export function ThemeGallery() {
  return (
    <>
      <Specimen title="Surfaces">
        {SURFACES.map((surface) => (
          <div
            key={surface}
            className={`${surface} grid h-16 w-32 place-items-center rounded-control border text-xs`}
          >
            {surface}
          </div>
        ))}
      </Specimen>

      <Specimen title="Tones">
        {['accent', ...HUES].map((tone) => (
          <div
            key={tone}
            data-tone={tone}
            className="w-18 overflow-hidden rounded-control text-center text-xs/8"
          >
            <div className="bg-tone text-on-tone">{tone}</div>
            <div className="bg-tone-soft text-tone-ink">soft</div>
          </div>
        ))}
      </Specimen>

      <Specimen title="Text" layout="stack" className="gap-1">
        <p className="text-xl font-semibold tracking-tight">Route 47 resurfacing</p>
        <p>
          <span>1,111.11</span> tons planned across 14 shifts
        </p>
        <p>
          <span>8,000.00</span> tons hauled by Tri-County Asphalt
        </p>
        <p className="text-ink-muted">Supporting text explains what is above it.</p>
        <p className="text-xs text-ink-subtle">Updated 4 minutes ago</p>
      </Specimen>
    </>
  );
}

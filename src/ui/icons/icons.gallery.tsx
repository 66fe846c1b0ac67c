import { Specimen } from '../gallery/specimen';
import { CONCEPTS } from './concepts';
import { GLYPHS } from './glyphs';
import { Icon } from './icon';

const GRID = 'grid-cols-2 gap-3 text-xs md:grid-cols-4 xl:grid-cols-5';

export function IconsGallery() {
  const concepts = Object.entries(CONCEPTS).toSorted(([, a], [, b]) => a.label.localeCompare(b.label));

  return (
    <>
      <Specimen title="Concepts" layout="stack" className={GRID}>
        {concepts.map(([name, { icon, label }]) => (
          <span key={name} title={name} className="flex items-center gap-2">
            <Icon name={icon} /> {label}
          </span>
        ))}
      </Specimen>

      <Specimen title="Pictures" layout="stack" className={GRID}>
        {Object.entries(GLYPHS).map(([name, glyph]) => (
          <span key={name} className="flex items-center gap-2">
            <Icon name={glyph} /> {name}
          </span>
        ))}
      </Specimen>
    </>
  );
}

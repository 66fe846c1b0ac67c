import type { ComponentType } from 'react';
import { cn } from '../theme/cn';

const MODULES = import.meta.glob<Record<string, ComponentType>>('/src/**/*.gallery.tsx', { eager: true });

const PAGES = Object.entries(MODULES)
  .map(([path, exports]) => ({
    name: path.replace(/^.*\/|\.gallery\.tsx$/g, ''),
    views: Object.entries(exports),
  }))
  .toSorted((a, b) => a.name.localeCompare(b.name));

const LINK = 'rounded-control px-2.5 py-1.5 text-ink-muted capitalize hover:bg-hover';

export function Gallery({ pageName, theme }: { pageName: string | null; theme: string }) {
  const page = PAGES.find(({ name }) => name === pageName) ?? PAGES[0];
  const otherTheme = theme === 'dark' ? 'light' : 'dark';

  return (
    <div className="mx-auto flex max-w-7xl gap-x-10 gap-y-4 p-4 max-md:flex-col md:p-8">
      <nav
        aria-label="Gallery"
        className="flex shrink-0 gap-0.5 overflow-x-auto whitespace-nowrap md:w-40 md:flex-col"
      >
        {PAGES.map(({ name }) => (
          <a
            key={name}
            href={`?page=${name}&theme=${theme}`}
            data-page={name}
            className={cn(LINK, name === page?.name && 'bg-pressed font-medium text-ink')}
          >
            {name}
          </a>
        ))}
        <a href={`?page=${page?.name ?? ''}&theme=${otherTheme}`} className={cn(LINK, 'md:mt-4')}>
          {otherTheme} mode
        </a>
      </nav>

      <main className="flex min-w-0 grow flex-col gap-7">
        <h1 className="text-xl font-semibold tracking-tight capitalize">{page?.name}</h1>
        {page?.views.map(([name, View]) => (
          <View key={name} />
        ))}
      </main>
    </div>
  );
}

import { mkdir, mkdtemp, rm } from 'node:fs/promises';
import { build, preview } from 'vite';

const PAGE = 'src/ui/gallery/index.html';

export interface GalleryServer {
  urlFor(page: string, theme?: string): string;
  close(): Promise<void>;
}

/** Builds the kit's gallery, which the client's own build leaves out, and serves it on a free port. */
export async function serveGallery(): Promise<GalleryServer> {
  await mkdir('.output', { recursive: true });
  const outDir = await mkdtemp('.output/gallery-build-');

  await build({ logLevel: 'error', build: { outDir, minify: false, rolldownOptions: { input: PAGE } } });
  const server = await preview({
    configFile: false,
    logLevel: 'error',
    build: { outDir },
    preview: { port: 0 },
  });

  return {
    urlFor: (page, theme = 'light') => `${server.resolvedUrls?.local[0]}${PAGE}?page=${page}&theme=${theme}`,
    close: async () => {
      await server.close();
      await rm(outDir, { recursive: true });
    },
  };
}

// Prints every route, or those whose names contain the given text: `npm run routes -- job-sites`.
import { listRoutes } from '@app/routes/list-routes';

const [text = ''] = process.argv.slice(2);
const routes = listRoutes().filter((route) => route.name.includes(text));

for (const { name, pattern, hasScreen } of routes)
  console.log(`${hasScreen ? 'screen' : '-     '}  ${name}  #${pattern}`);
console.log(`${routes.filter((route) => route.hasScreen).length} of ${routes.length} routes have a screen`);

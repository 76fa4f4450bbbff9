/*
 * Checks the headers made from a till's name and platform: none without a usable name, the trimmed
 * name where Latin-1 can hold it, else the percent-encoded name with a third header.
 */
import { terminalHeaders } from './terminal-headers';

describe('terminal headers', () => {
  it.each([
    ['no name', undefined, 'android', {}],
    ['spaces only', '  ', 'android', {}],
    ['no text', 7, 'desktop', {}],
    [
      'a plain name',
      ' Till 1 ',
      'desktop',
      { 'X-Tavro-Terminal': 'Till 1', 'X-Tavro-Terminal-Kind': 'pc' },
    ],
    [
      'accents',
      'Café',
      'android',
      { 'X-Tavro-Terminal': 'Café', 'X-Tavro-Terminal-Kind': 'mobile' },
    ],
    [
      'Arabic',
      'صندوق 😀',
      'android',
      {
        'X-Tavro-Terminal': '%D8%B5%D9%86%D8%AF%D9%88%D9%82%20%F0%9F%98%80',
        'X-Tavro-Terminal-Kind': 'mobile',
        'X-Tavro-Terminal-Encoding': 'percent',
      },
    ],
  ])('%s', (_, terminalName, platform, expected) => {
    expect(terminalHeaders({ terminalName, platform })).toEqual(expected);
  });

  // `encodeURIComponent` throws on the half character of the first name, and `Headers` refuses the
  // line break in the second, so neither may go out as it stands.
  it.each([['till\ud83d'], ['till\nfront']])(
    'lets requests go out under the odd name %j',
    (name) => {
      expect(() => new Headers(terminalHeaders({ terminalName: name }))).not.toThrow();
    },
  );
});

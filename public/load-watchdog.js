// Offers the web client to a phone whose web view is too old to start the application.
// It has to run on that very web view, so it is plain ES5 and is not bundled.
(function () {
  var CHECK_INTERVAL = 1000;
  var PATIENCE = 10000;

  function readConfiguration() {
    try {
      var meta = document.querySelector('meta[name="client/config/environment"]');
      return JSON.parse(decodeURIComponent(meta.getAttribute('content')));
      // oxlint-disable-next-line no-unused-vars -- ES5 has no catch without a name
    } catch (_error) {
      return null;
    }
  }

  var shell = window.Capacitor;
  var configuration = readConfiguration();
  if (!shell || !shell.isNativePlatform() || !configuration || configuration.environment === 'test') return;

  var giveUp = setTimeout(function () {
    clearInterval(check);
    if (window.isApplicationLoaded) return;

    if (window.confirm("Your phone doesn't support the Ovan app. Open in browser?")) {
      shell.Plugins.AppLauncher.openUrl({ url: configuration.webClientUrl || configuration.host });
    }
  }, PATIENCE);

  var check = setInterval(function () {
    if (!window.isApplicationLoaded) return;

    clearInterval(check);
    clearTimeout(giveUp);
  }, CHECK_INTERVAL);
})();

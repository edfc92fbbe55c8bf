// Pictures from an address, for QML: Image { source: "image://web/https://..." }. One that is late, missing, huge or broken
// is an empty picture.
#pragma once
#include <QQuickAsyncImageProvider>

class WebPictures : public QQuickAsyncImageProvider {
 public:
  QQuickImageResponse* requestImageResponse(const QString& address, const QSize& wanted) override;
};

// The unit under the finger: a little larger, so that the finger does not hide it.
import QtQuick
import style

View {
    anchors.fill: parent
    Picture { element: view.unit; width: 92 * Theme.u; height: width; rotation: -4 }
}
